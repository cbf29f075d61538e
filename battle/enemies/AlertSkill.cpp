#include "battle/enemies/AlertSkill.h"

#include "battle/fight/BattleRules.h"

COMPONENT(AlertSkill);

void AlertSkill::PointAtTargetOf(Enemy& attacker, Object& stripStart, float stripWidthFactor) {
    enemy = attacker;
    start = stripStart;
    Owner().Scale.Y *= stripWidthFactor;
    locked->SetActive(false);
    UpdateWarningStrip();
}

void AlertSkill::LockAimDirection() {
    UpdateWarningStrip();
    enemy = nullptr;
    locked->SetActive(true);
}

Shape AlertSkill::GetWorldShape() const {
    float length = band->Scale.X;
    return Shape::MakeBox(Owner().ToWorld({length / 2, 0}), {length, Owner().Scale.Y}, Owner().Rotation);
}

void AlertSkill::UpdateWarningStrip() {
    if (!enemy || !start) return;
    constexpr float lengthBeyondTarget = 40;
    const Point startPosition = start->WorldPosition();
    const Vec targetOffset = BattleRules::GetCurrent().GetPositionTargetedBy(*enemy) - startPosition;
    Owner().SetWorldPosition(startPosition);
    Owner().Rotation = targetOffset.AngleDegrees();
    band->Scale.X = targetOffset.Length() + lengthBeyondTarget;
}
