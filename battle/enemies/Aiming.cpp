// How an enemy aims at its target, which is the hero or a decoy.
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"

Point Enemy::GetHeroPosition() const {
    const Hero* hero = BattleRules::GetCurrent().FindHeroTargetedBy(*this);
    return hero ? hero->Position() : targetPosition;
}

bool Enemy::IsTargetCloseOrAtSameHeight(float closeDistance, float maxAngle) const {
    const Vec offset = targetPosition - Position();
    if (offset.Length() <= closeDistance) return true;
    const float angleFromHorizontal = Vec{std::abs(offset.X), std::abs(offset.Y)}.AngleDegrees();
    return angleFromHorizontal <= maxAngle;
}

void Enemy::FaceTarget() {
    if (CanAct()) FaceTowards(targetPosition.X - Position().X);
}

void Enemy::AimAtTarget() {
    FaceTarget();
    if (rotate) rotate->Rotation = (targetPosition - Position()).AngleDegrees();
}
