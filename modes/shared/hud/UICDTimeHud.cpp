#include "modes/shared/hud/UICDTimeHud.h"

#include "framework/Texts.h"
#include "modes/shared/SideBattle.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeHud)

void UICDTimeHud::LateUpdate() {
    const BattleClock& clock = SideBattle::S()->Clock();
    bool isNew = std::exchange(shown, clock.Left()) != clock.Left();
    if (isNew) txtTime->Set(MathHelper::ClockText(shown));
    if (!txtFinal) return;

    if (isNew) txtFinal->Owner().SetActive(false);  // each second pops in
    bool isFinal =
        clock.IsRunning() && !clock.Paused && shown <= (FinalSeconds > 0 ? FinalSeconds : Tuning().FinalTime);
    txtFinal->Owner().SetActive(isFinal || clock.HasEnded());
    if (clock.HasEnded()) txtFinal->SetTerm("Time Up");
    else if (isFinal) txtFinal->Set(std::to_string(shown));
}
