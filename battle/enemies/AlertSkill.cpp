#include "battle/enemies/AlertSkill.h"

#include "battle/fight/BattleRules.h"

COMPONENT(AlertSkill)

void AlertSkill::Show(bool isLocked) {
    if (locked) locked->SetActive(isLocked);
    isOpen = !isLocked;
}

void AlertSkill::LateUpdate() {
    if (!from || !isOpen) return;
    Owner().SetWorldPosition(from->Position());
    Owner().Rotation = (BattleRules::S().TargetOf(*from) - from->Position()).Degrees();
}
