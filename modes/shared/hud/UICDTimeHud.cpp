#include "modes/shared/hud/UICDTimeHud.h"

#include "framework/Texts.h"
#include "modes/shared/SideBattle.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeHud)

bool UICDTimeHud::IsInFinalSeconds() const {
    const BattleClock& clock = SideBattle::S()->GetClock();
    int finalSeconds = FinalSeconds > 0 ? FinalSeconds : Tuning().FinalTime;
    return clock.IsRunning() && !BattleRules::IsPaused() && clock.GetSecondsLeft() <= finalSeconds;
}

void UICDTimeHud::LateUpdate() {
    const BattleClock& clock = SideBattle::S()->GetClock();
    bool hasChanged = shown != clock.GetSecondsLeft();
    shown = clock.GetSecondsLeft();
    if (hasChanged) txtTime->SetText(MathHelper::ShowMinutesAndSeconds(shown));
    if (!txtFinal) return;

    if (hasChanged) txtFinal->Owner().SetActive(false);  // restarts the text's animation
    txtFinal->Owner().SetActive(IsInFinalSeconds() || clock.HasEnded());
    if (clock.HasEnded()) txtFinal->SetTerm("Time Up");
    else if (IsInFinalSeconds()) txtFinal->SetText(std::to_string(shown));
}
