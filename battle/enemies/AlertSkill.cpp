#include "battle/enemies/AlertSkill.h"

#include "battle/BattleRules.h"
#include "battle/enemies/Enemy.h"

COMPONENT(AlertSkill)

void AlertSkill::OnEnable() {
    from = Owner().GetAbove<Enemy>();
    follows = true;
    if (locked) locked->SetActive(false);
    LateUpdate();
}

void AlertSkill::LateUpdate() {
    if (from && follows) Owner().Rotation = (BattleRules::S().TargetOf(*from) - Owner().WorldPosition()).Degrees();
}

void AlertSkill::Lock() {
    follows = false;
    if (locked) locked->SetActive(true);
}
