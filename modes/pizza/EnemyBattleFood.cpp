// The enemies that carry pizzas. They do not attack, but cross the map from one side to the other, and damage heroes
// that they touch. Tables and records call the pizza battle `BattleFood` or `BF`. PizzaCarriers.cpp contains the two
// kinds of enemies.
#include "modes/pizza/EnemyBattleFood.h"

#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "framework/Events.h"
#include "modes/pizza/ZoneBFData.h"

void EnemyBattleFood::StartNewLife() {
    walkRange.reset();  // the pool may have reused the enemy
    Enemy::StartNewLife();
}

// Other enemies play an animation before they start fighting. This one spawns outside of the screen and needs none.
Routine EnemyBattleFood::PlaySpawnAnimation() {
    StartFighting();
    co_return;
}

void EnemyBattleFood::SetWalkRange(float fromX, float toX) {
    const bool walksRight = toX > fromX;
    walkRange = {.StartX = fromX, .EndX = toX, .Direction = walksRight ? 1.f : -1.f};
    FaceTowards(walkRange->Direction);
}

// Called in each step.
void EnemyBattleFood::StartNextAction() {
    SetStatus(walkRange ? HumanStatus::Move : HumanStatus::Idle);
    if (walkRange) WalkOneStep(*walkRange);
}

// Runs to the start of the range, walks through the range, and then runs off the screen. Slowing effects have no effect
// on this enemy.
void EnemyBattleFood::WalkOneStep(const WalkRange& range) {
    constexpr float runningSpeedFactor = 10;
    const bool hasReachedStart = (Position().X - range.StartX) * range.Direction >= 0;
    const bool hasPassedEnd = (Position().X - range.EndX) * range.Direction > 0;
    const bool isInRange = hasReachedStart && !hasPassedEnd;
    const float speedFactor = isInRange ? 1 : runningSpeedFactor;
    Owner().Position.X += range.Direction * Entity->SpeedMove * speedFactor * Time::Delta();
    if (hasPassedEnd && !IsOnScreen()) Disappear();
}

bool EnemyBattleFood::IsOnScreen() const {
    const Rect areaWithMargin = Camera::GetCurrent()->GetVisibleArea().Inset(-HalfWidth);
    return areaWithMargin.Contains(Position());
}

void EnemyBattleFood::Disappear() {
    On::DisappearEnemyBF.Post({.Victim = this, .Id = Entity->Id, .Position = Position()});
    Despawn();
}

void EnemyBattleFood::ExplosionForce(const ExplosionForceData& force) {
    ExplosionForceData forceInLane = force;
    Point& explosionCenter = forceInLane.Form;
    explosionCenter.Y = Position().Y;  // so the explosion pushes the enemy only to the left or right
    Enemy::ExplosionForce(forceInLane);
}

void EnemyBattleFood::DropLootForKill() {
    Enemy::DropLootForKill();
    const std::vector<int>& pizzaCounts = GetPizzaCounts();
    const size_t difficulty = size_t(Live::ZoneBF.Level);
    if (difficulty < pizzaCounts.size())
        BattleRules::GetCurrent().DropLoot({LootType::Pizza, pizzaCounts[difficulty]}, Position());
}
