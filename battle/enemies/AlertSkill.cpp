#include "battle/enemies/AlertSkill.h"

#include "battle/fight/BattleRules.h"

COMPONENT(AlertSkill)

void AlertSkill::Follow(Enemy& who, Object& from, float width) {
    enemy = who;
    start = from;
    Owner().Scale.Y *= width;
    locked->SetActive(false);
    Lay();
}

void AlertSkill::Lock() {
    Lay();
    enemy = nullptr;
    locked->SetActive(true);
}

void AlertSkill::Lay() {
    constexpr float beyondTarget = 40;
    if (!enemy || !start) return;
    Vec toTarget = BattleRules::S().TargetOf(*enemy) - start->WorldPosition();
    Owner().SetWorldPosition(start->WorldPosition());
    Owner().Rotation = toTarget.Degrees();
    band->Scale.X = toTarget.Length() + beyondTarget;
}
