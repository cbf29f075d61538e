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

Shape AlertSkill::Outline() const {
    float length = band->Scale.X;
    return Shape::Box(Owner().ToWorld({length / 2, 0}), {length, Owner().Scale.Y}, Owner().Rotation);
}

void AlertSkill::Lay() {
    constexpr float beyondTarget = 40;
    if (!enemy || !start) return;
    Vec toTarget = BattleRules::S().TargetOf(*enemy) - start->WorldPosition();
    Owner().SetWorldPosition(start->WorldPosition());
    Owner().Rotation = toTarget.AngleDegrees();
    band->Scale.X = toTarget.Length() + beyondTarget;
}
