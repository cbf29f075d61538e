#include "battle/enemies/kinds/passing/EnemyBat.h"

#include "engine/view/Puppet.h"
#include "framework/Draws.h"

COMPONENT(EnemyBat, Enemy);

void EnemyBat::StartNewLife() {
    constexpr int firstAnimation = 1, lastAnimation = 3;
    AnimMove = "Move" + std::to_string(MathExtension::Random(firstAnimation, lastAnimation));
    Enemy::StartNewLife();
}

Routine EnemyBat::PlaySpawnAnimation() {
    StartFighting();
    co_await PlayAnimation("Spawn");
}
