#include "battle/enemies/Enemy.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "modes/holidays/screens/TimedBoss.h"

// Overlays for bosses that leave after a limited time: an announcement, a clock, and messages.
namespace {
class BossOverlay : public Component {
public:
    HolidayBoss Boss = HolidayBoss::GrimReaper;
    Object* content = nullptr;
    FIELDS(Boss, content)

protected:
    TimedBoss GetBoss() const { return TimedBoss::GetSettings(Boss); }
    bool IsThisBoss(const Enemy& enemy) const { return enemy.Entity->Id == GetBoss().Id; }
};

// Shows the boss warning and how long the boss will stay.
class UIBossAppear : public BossOverlay {
public:
    Text* tmpAppear = nullptr;
    FIELDS_AFTER(BossOverlay, tmpAppear)

    void OnWake() override {
        Listen(On::ShowAlert, &UIBossAppear::OnShowAlert);
        Listen(On::HideAlert, &UIBossAppear::OnHideAlert);
    }

private:
    void OnShowAlert(Enemy& enemy) {
        if (!IsThisBoss(enemy)) return;
        const TimedBoss boss = GetBoss();
        tmpAppear->SetText(Tr(boss.TermPrefix + "Appear", boss.Lifetime));
        content->SetActive(true);
    }
    void OnHideAlert() { content->SetActive(false); }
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
        Listen(On::HideAlert, &UIBossCooldown::OnHideAlert);
        Listen(On::OpenTeleport, &UIBossCooldown::OnOpenTeleport);
    }

private:
    void OnHideAlert(Enemy& enemy) {
        if (IsThisBoss(enemy)) Run(counting, CountDown(), TimingTag::Update);
    }
    void OnOpenTeleport() {
        counting.Kill();
        content->SetActive(false);
    }

    Routine CountDown() {
        content->SetActive(true);
        int secondsLeft = GetBoss().Lifetime;
        while (secondsLeft > 0) {
            ShowClock(secondsLeft);
            ShowFinalCountdown(secondsLeft);
            co_await Seconds(1);
            secondsLeft--;
            GetBoss().ClockTickEvent.Post(secondsLeft);
        }
        content->SetActive(false);
    }

    void ShowClock(int secondsLeft) {
        constexpr Color white, red{1, .45f, .4f, 1};
        const TimedBoss boss = GetBoss();
        const bool hasWarnedPlayer = secondsLeft < boss.WarningTime;
        tmpTime->SetText(std::to_string(secondsLeft));
        tmpTime->Tint = boss.HasRedClock && hasWarnedPlayer ? red : white;
    }

    void ShowFinalCountdown(int secondsLeft) {
        constexpr int countdownStart = 10;  // seconds
        const bool isVisible = secondsLeft <= countdownStart;
        tmpEscapeTime->Owner().SetActive(isVisible);
        if (isVisible) AnimateFinalSecond(secondsLeft);
    }

    void AnimateFinalSecond(int secondsLeft) {
        tmpEscapeTime->SetText(std::to_string(secondsLeft));
        Pulse(tmpEscapeTime->Owner());
        Sound::Play("tick");
    }

    RoutineHandle counting;
};
COMPONENT_AS(UIGrimReaperCooldown, UIBossCooldown, {"Boss", "GrimReaper"});
COMPONENT_AS(UISantaCooldown, UIBossCooldown, {"Boss", "Santa"});

class UIBossAlert : public BossOverlay {
public:
    Text* tmpAlert = nullptr;
    float Duration = 3;  // seconds
    FIELDS_AFTER(BossOverlay, tmpAlert, Duration)

    void OnWake() override { Listen(GetBoss().ClockTickEvent, &UIBossAlert::OnClock); }

private:
    void OnClock(int secondsLeft) {
        const TimedBoss boss = GetBoss();
        if (secondsLeft == 0) Run(message, ShowMessage(boss.TermPrefix + "Disappeared"));
        else if (secondsLeft == boss.WarningTime) Run(message, ShowMessage(boss.TermPrefix + "Escape"));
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
