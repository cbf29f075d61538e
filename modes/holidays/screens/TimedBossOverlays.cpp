// Messages about bosses that leave after a limited time. BossClock.cpp shows the remaining time, and posts it every
// second.
//
// On::ShowAlert is posted when the announcement of a boss starts, and On::HideAlert when it ends.
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "framework/Events.h"
#include "modes/holidays/screens/BossOverlay.h"

namespace {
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
