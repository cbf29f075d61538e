#include "battle/enemies/AlertSkill.h"

#include "battle/fight/BattleRules.h"

COMPONENT(AlertSkill)

void AlertSkill::FollowTarget(Enemy& owner, Object& origin, float widthFactor) {
    enemy = owner;
    start = origin;
    Owner().Scale.Y *= widthFactor;
    locked->SetActive(false);
    UpdateStrip();
}

void AlertSkill::LockDirection() {
    UpdateStrip();
    enemy = nullptr;
    locked->SetActive(true);
}

Shape AlertSkill::GetWorldShape() const {
    float length = band->Scale.X;
    return Shape::Box(Owner().ToWorld({length / 2, 0}), {length, Owner().Scale.Y}, Owner().Rotation);
}

void AlertSkill::UpdateStrip() {
    constexpr float beyondTarget = 40;
    if (!enemy || !start) return;
    Vec toTarget = BattleRules::S().GetTargetPosition(*enemy) - start->WorldPosition();
    Owner().SetWorldPosition(start->WorldPosition());
    Owner().Rotation = toTarget.AngleDegrees();
    band->Scale.X = toTarget.Length() + beyondTarget;
}
