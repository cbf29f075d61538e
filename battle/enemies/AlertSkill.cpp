#include "battle/enemies/AlertSkill.h"

#include "battle/fight/BattleRules.h"

COMPONENT(AlertSkill)

void AlertSkill::TrackTargetOf(Enemy& attacker, Object& origin, float widthFactor) {
    enemy = attacker;
    start = origin;
    Owner().Scale.Y *= widthFactor;
    locked->SetActive(false);
    UpdateWarningStrip();
}

void AlertSkill::LockDirection() {
    UpdateWarningStrip();
    enemy = nullptr;
    locked->SetActive(true);
}

Shape AlertSkill::GetWorldShape() const {
    float length = band->Scale.X;
    return Shape::MakeBox(Owner().ToWorld({length / 2, 0}), {length, Owner().Scale.Y}, Owner().Rotation);
}

void AlertSkill::UpdateWarningStrip() {
    constexpr float beyondTarget = 40;
    if (!enemy || !start) return;
    Vec toTarget = BattleRules::GetCurrent().GetTargetPosition(*enemy) - start->WorldPosition();
    Owner().SetWorldPosition(start->WorldPosition());
    Owner().Rotation = toTarget.AngleDegrees();
    band->Scale.X = toTarget.Length() + beyondTarget;
}
