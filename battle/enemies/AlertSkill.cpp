#include "battle/enemies/AlertSkill.h"

#include "battle/fight/BattleRules.h"

COMPONENT(AlertSkill);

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
    if (!enemy || !start) return;
    constexpr float lengthBeyondTarget = 40;
    const Point startPosition = start->WorldPosition();
    const Vec targetOffset = BattleRules::GetCurrent().GetTargetPosition(*enemy) - startPosition;
    Owner().SetWorldPosition(startPosition);
    Owner().Rotation = targetOffset.AngleDegrees();
    band->Scale.X = targetOffset.Length() + lengthBeyondTarget;
}
