// The clock of bosses that leave after some time, such as the Grim Reaper. It turns red after the boss has warned the
// player, and shows the last seconds in large numbers.
#include "engine/screen/Motion.h"
#include "engine/screen/Text.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/TimingTag.h"
#include "modes/holidays/screens/BossOverlay.h"

namespace {
// Shows the seconds until the boss leaves, and posts them every second. The clock starts when the boss's announcement
// ends.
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
        if (IsThisBoss(enemy)) Run(counting, CountDown(), TimingTag::Update);  // pauses together with the battle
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

}  // namespace
