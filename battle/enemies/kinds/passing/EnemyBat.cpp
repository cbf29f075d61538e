#include "battle/enemies/kinds/passing/EnemyBat.h"

#include "engine/view/Puppet.h"
#include "framework/Draws.h"

COMPONENT(EnemyBat, Enemy)

void EnemyBat::Set() {
    AnimMove = "Move" + std::to_string(MathExtension::Random(1, 3));
    Enemy::Set();
}

Routine EnemyBat::PlaySpawnAnimation() {
    StartFighting();
    co_await PlayAnimation("Spawn");
}
