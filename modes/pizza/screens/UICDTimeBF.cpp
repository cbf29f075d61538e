/*
 * Shows the goal when the game runs, and short messages on request. Both labels hide themselves
 * through ShowTemporarily().
 */
#include "modes/pizza/screens/UICDTimeBF.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "modes/pizza/ZoneBFData.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeBF, UICDTimeHud);

void UICDTimeBF::OnWake() {
    FinalSeconds = Tuning().FinalTimeBF;
    Listen(On::RunGame, &UICDTimeBF::ShowRequiredPizzaCount);
}

void UICDTimeBF::ShowRequiredPizzaCount() {
    constexpr float readingTime = 6;  // seconds
    const int pizzasForFirstStar = Live::ZoneBF.GetPizzasRequiredForStar(0);
    txtGoal->SetTerm("Pizza/Goal", {pizzasForFirstStar});
    Run(ShowTemporarily(objGoal, readingTime));
}

void UICDTimeBF::ShowMessage(const std::string& text) {
    constexpr float duration = 1;  // seconds
    // Ends the previous message's routine, which would otherwise hide the new text too early:
    // after messages at 0 and 0.6 seconds, it would clear the label at 1 instead of 1.6.
    announcing.Kill();
    txtStart->SetText(text);
    Sound::Play("YouDie Loop mỗi giây");
    Run(announcing, ShowTemporarily(&txtStart->Owner(), duration));
}

Routine UICDTimeBF::ShowTemporarily(Ref<Object> label, float duration) {
    label->SetActive(false);  // restarts the label's animation
    label->SetActive(true);
    co_await Seconds(duration);
    label->SetActive(false);
}
