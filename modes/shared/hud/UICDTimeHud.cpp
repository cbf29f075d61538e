#include "modes/shared/hud/UICDTimeHud.h"

#include "framework/Texts.h"
#include "modes/shared/SideBattle.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeHud);

bool UICDTimeHud::IsFinalCountdownVisible() const {
    const BattleClock& clock = SideBattle::GetCurrent()->GetClock();
    const int finalSeconds = FinalSeconds > 0 ? FinalSeconds : Tuning().FinalTime;
    const bool isCountingDown = clock.IsRunning() && !BattleRules::IsPaused();
    return isCountingDown && clock.GetSecondsLeft() <= finalSeconds;
}

void UICDTimeHud::LateUpdate() {
    const int secondsLeft = SideBattle::GetCurrent()->GetClock().GetSecondsLeft();
    const bool hasChanged = shownSeconds != secondsLeft;
    shownSeconds = secondsLeft;
    if (hasChanged) txtTime->SetText(MathHelper::FormatMinutesAndSeconds(secondsLeft));
    if (!txtFinal) return;
    if (hasChanged) txtFinal->Owner().SetActive(false);  // restarts the text's animation
    ShowFinalCountdown(secondsLeft);
}

void UICDTimeHud::ShowFinalCountdown(int secondsLeft) {
    const bool isTimeUp = SideBattle::GetCurrent()->GetClock().HasEnded();
    const bool isFinalCountdown = IsFinalCountdownVisible();
    txtFinal->Owner().SetActive(isTimeUp || isFinalCountdown);
    if (isTimeUp && ShowsTimeUp) txtFinal->SetTerm("Time Up");
    else txtFinal->SetText(std::to_string(secondsLeft));
}
