#include "modes/shared/hud/UICDTimeHud.h"

#include "framework/Texts.h"
#include "modes/shared/SideBattle.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeHud)

bool UICDTimeHud::IsFinalCountdownVisible() const {
    const BattleClock& clock = SideBattle::GetCurrent()->GetClock();
    int finalSeconds = FinalSeconds > 0 ? FinalSeconds : Tuning().FinalTime;
    return clock.IsRunning() && !BattleRules::IsPaused() && clock.GetSecondsLeft() <= finalSeconds;
}

void UICDTimeHud::LateUpdate() {
    const BattleClock& clock = SideBattle::GetCurrent()->GetClock();
    bool hasChanged = shown != clock.GetSecondsLeft();
    shown = clock.GetSecondsLeft();
    if (hasChanged) txtTime->SetText(MathHelper::FormatMinutesAndSeconds(shown));
    if (!txtFinal) return;

    if (hasChanged) txtFinal->Owner().SetActive(false);  // restarts the text's animation
    txtFinal->Owner().SetActive(IsFinalCountdownVisible() || clock.HasEnded());
    if (clock.HasEnded()) txtFinal->SetTerm("Time Up");
    else if (IsFinalCountdownVisible()) txtFinal->SetText(std::to_string(shown));
}
