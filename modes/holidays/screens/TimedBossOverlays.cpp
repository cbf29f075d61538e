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
        tmpAppear->SetText(Tr(GetBoss().TermPrefix + "Appear", GetBoss().Lifetime));
        content->SetActive(true);
    }
    void OnHideAlert() { content->SetActive(false); }
};
COMPONENT_AS(UIGrimReaperAppear, UIBossAppear, {"Boss", "GrimReaper"})
COMPONENT_AS(UISantaAppear, UIBossAppear, {"Boss", "Santa"})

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
    static constexpr int FinalSeconds = 10;
    static constexpr Color WarningColor{1, .45f, .4f, 1};

    void OnHideAlert(Enemy& enemy) {
        if (!IsThisBoss(enemy)) return;
        Run(counting, CountDown(), TimingTag::Update);
    }
    void OnOpenTeleport() {
        counting.Kill();
        content->SetActive(false);
    }

    Routine CountDown() {
        content->SetActive(true);
        for (int secondsLeft = GetBoss().Lifetime; secondsLeft > 0; secondsLeft--) {
            Show(secondsLeft);
            co_await Seconds(1);
            GetBoss().ClockTickEvent.Post(secondsLeft - 1);
        }
        content->SetActive(false);
    }

    void Show(int secondsLeft) {
        tmpTime->SetText(std::to_string(secondsLeft));
        tmpTime->Tint = GetBoss().HasRedClock && secondsLeft < GetBoss().WarningTime ? WarningColor : Color();
        tmpEscapeTime->Owner().SetActive(secondsLeft <= FinalSeconds);
        if (secondsLeft > FinalSeconds) return;
        tmpEscapeTime->SetText(std::to_string(secondsLeft));
        Pulse(tmpEscapeTime->Owner());
        Sound::Play("tick");
    }

    RoutineHandle counting;
};
COMPONENT_AS(UIGrimReaperCooldown, UIBossCooldown, {"Boss", "GrimReaper"})
COMPONENT_AS(UISantaCooldown, UIBossCooldown, {"Boss", "Santa"})

class UIBossAlert : public BossOverlay {
public:
    Text* tmpAlert = nullptr;
    float Duration = 3;  // seconds
    FIELDS_AFTER(BossOverlay, tmpAlert, Duration)

    void OnWake() override { Listen(GetBoss().ClockTickEvent, &UIBossAlert::OnClock); }

private:
    void OnClock(int secondsLeft) {
        if (secondsLeft > 0 && secondsLeft != GetBoss().WarningTime) return;
        Run(message, ShowMessage(GetBoss().TermPrefix + (secondsLeft > 0 ? "Escape" : "Disappeared")));
    }

    Routine ShowMessage(std::string term) {
        tmpAlert->SetTerm(term);
        content->SetActive(true);
        co_await Seconds(Duration);
        content->SetActive(false);
    }

    RoutineHandle message;
};
COMPONENT_AS(UIGrimReaperAlert, UIBossAlert, {"Boss", "GrimReaper"})
COMPONENT_AS(UISantaAlert, UIBossAlert, {"Boss", "Santa"})
}  // namespace
