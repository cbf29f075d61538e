#include "modes/shared/hud/UICDTimeHud.h"

#include "framework/Texts.h"
#include "modes/shared/SideBattle.h"
#include "save/Tuning.h"

COMPONENT(UICDTimeHud)

bool UICDTimeHud::IsFinal() const {
    const BattleClock& clock = SideBattle::S()->Clock();
    int last = FinalSeconds > 0 ? FinalSeconds : Tuning().FinalTime;
    return clock.IsRunning() && !BattleRules::StandsStill() && clock.Left() <= last;
}

void UICDTimeHud::LateUpdate() {
    const BattleClock& clock = SideBattle::S()->Clock();
    bool isNew = std::exchange(shown, clock.Left()) != clock.Left();
    if (isNew) txtTime->SetText(MathHelper::ShowMinutesAndSeconds(shown));
    if (!txtFinal) return;

    if (isNew) txtFinal->Owner().SetActive(false);  // each second pops in
    txtFinal->Owner().SetActive(IsFinal() || clock.HasEnded());
    if (clock.HasEnded()) txtFinal->SetTerm("Time Up");
    else if (IsFinal()) txtFinal->SetText(std::to_string(shown));
}
