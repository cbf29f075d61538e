#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "modes/holidays/screens/TimedBoss.h"

// Overlays for bosses that leave after a limited time: an announcement, a clock, and messages. ShowAlert and HideAlert
// are the start and the end of a boss's announcement.
namespace {
class BossOverlay : public Component {
public:
    HolidayBoss Boss = HolidayBoss::GrimReaper;
    Object* content = nullptr;
    FIELDS(Boss, content)

protected:
    TimedBoss GetSettings() const { return TimedBoss::GetSettings(Boss); }
    bool IsThisBoss(const Enemy& enemy) const { return enemy.Entity->Id == GetSettings().Id; }
};

// Shows the boss warning and how long the boss will stay.
class UIBossAppear : public BossOverlay {
public:
    Text* tmpAppear = nullptr;
    FIELDS_AFTER(BossOverlay, tmpAppear)

    void OnWake() override {
        Listen(On::ShowAlert, &UIBossAppear::ShowText);
        Listen(On::HideAlert, &UIBossAppear::HideText);
    }

private:
    void ShowText(Enemy& enemy) {
        if (!IsThisBoss(enemy)) return;
        const TimedBoss settings = GetSettings();
        tmpAppear->SetText(Tr(settings.TermPrefix + "Appear", settings.Lifetime));
        content->SetActive(true);
    }
    void HideText() { content->SetActive(false); }
};
COMPONENT_AS(UIGrimReaperAppear, UIBossAppear, {"Boss", "GrimReaper"});
COMPONENT_AS(UISantaAppear, UIBossAppear, {"Boss", "Santa"});

// Shows the seconds until the boss leaves, and posts them every second.
class UIBossCooldown : public BossOverlay {
public:
    Text* tmpTime = nullptr;
    Text* tmpEscapeTime = nullptr;  // large number for the final seconds
    FIELDS_AFTER(BossOverlay, tmpTime, tmpEscapeTime)

    void OnWake() override {
        Listen(On::HideAlert, &UIBossCooldown::StartClock);
        Listen(On::OpenTeleport, &UIBossCooldown::StopClock);
    }

private:
    void StartClock(Enemy& enemy) {
        if (IsThisBoss(enemy)) Run(counting, CountDown(), TimingTag::Update);
    }
    // Called when the portal opens, because the boss is dead.
    void StopClock() {
        counting.Kill();
        content->SetActive(false);
    }

    Routine CountDown() {
        content->SetActive(true);
        int secondsLeft = GetSettings().Lifetime;
        while (secondsLeft > 0) {
            ShowClock(secondsLeft);
            ShowFinalCountdown(secondsLeft);
            co_await Seconds(1);
            secondsLeft--;
            GetSettings().ClockTickEvent.Post(secondsLeft);
        }
        content->SetActive(false);
    }

    void ShowClock(int secondsLeft) {
        constexpr Color white, red{1, .45f, .4f, 1};
        const TimedBoss settings = GetSettings();
        const bool hasWarnedPlayer = secondsLeft < settings.WarningTime;
        tmpTime->SetText(std::to_string(secondsLeft));
        tmpTime->Tint = settings.HasRedClock && hasWarnedPlayer ? red : white;
    }

    void ShowFinalCountdown(int secondsLeft) {
        constexpr int countdownStart = 10;  // seconds
        const bool isVisible = secondsLeft <= countdownStart;
        tmpEscapeTime->Owner().SetActive(isVisible);
        if (!isVisible) return;
        tmpEscapeTime->SetText(std::to_string(secondsLeft));
        Pulse(tmpEscapeTime->Owner());
        Sound::Play("tick");
    }

    RoutineHandle counting;
};
COMPONENT_AS(UIGrimReaperCooldown, UIBossCooldown, {"Boss", "GrimReaper"});
COMPONENT_AS(UISantaCooldown, UIBossCooldown, {"Boss", "Santa"});

// Warns the player shortly before the boss leaves, and tells when it has left.
class UIBossAlert : public BossOverlay {
public:
    Text* tmpAlert = nullptr;
    float Duration = 3;  // seconds
    FIELDS_AFTER(BossOverlay, tmpAlert, Duration)

    void OnWake() override { Listen(GetSettings().ClockTickEvent, &UIBossAlert::OnClock); }

private:
    void OnClock(int secondsLeft) {
        const TimedBoss settings = GetSettings();
        if (secondsLeft == 0) Run(message, ShowMessage(settings.TermPrefix + "Disappeared"));
        else if (secondsLeft == settings.WarningTime) Run(message, ShowMessage(settings.TermPrefix + "Escape"));
    }

    Routine ShowMessage(std::string textKey) {
        tmpAlert->SetTerm(textKey);
        content->SetActive(true);
        co_await Seconds(Duration);
        content->SetActive(false);
    }

    RoutineHandle message;
};
COMPONENT_AS(UIGrimReaperAlert, UIBossAlert, {"Boss", "GrimReaper"});
COMPONENT_AS(UISantaAlert, UIBossAlert, {"Boss", "Santa"});
}  // namespace
