// The enemies that carry pizzas. They do not attack, but cross the map from one side to the other, and damage heroes
// that they touch. Tables and records call the pizza battle `BattleFood` or `BF`.
#include "modes/pizza/EnemyBattleFood.h"

#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "framework/Events.h"
#include "modes/pizza/ZoneBFData.h"
#include "panels/dialogs/UIWarning.h"

// Plays no animation, because the enemy spawns outside of the screen. From now on, the enemy can be hit.
Routine EnemyBattleFood::PlaySpawnAnimation() {
    walkRange.reset();  // the pool may have reused the enemy
    StartFighting();
    co_return;
}

void EnemyBattleFood::SetWalkRange(float fromX, float toX) {
    const bool walksRight = toX > Position().X;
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
    ExplosionForceData horizontalForce = force;
    Point& explosionCenter = horizontalForce.Form;
    explosionCenter.Y = Position().Y;  // moves the explosion to the enemy's lane, so that the enemy stays there
    Enemy::ExplosionForce(horizontalForce);
}

void EnemyBattleFood::DropLootForKill() {
    Enemy::DropLootForKill();
    const std::vector<int>& pizzaCounts = GetPizzaCounts();
    const size_t difficulty = size_t(Live::ZoneBF.Level);
    if (difficulty < pizzaCounts.size())
        BattleRules::GetCurrent().DropLoot({LootType::Pizza, pizzaCounts[difficulty]}, Position());
}

namespace {
// A small enemy of the pizza battle.
class EnemySing : public EnemyBattleFood {
    const std::vector<int>& GetPizzaCounts() const override { return Base::PizzaDropConfigTable[0].Drop_Minion; }
};
COMPONENT(EnemySing, Enemy);

// A large enemy of the pizza battle. A warning announces its arrival.
class EnemyBone : public EnemyBattleFood {
    const std::vector<int>& GetPizzaCounts() const override { return Base::PizzaDropConfigTable[0].Drop_Boss; }

    void StartNewLife() override {
        EnemyBattleFood::StartNewLife();
        On::WarningEnemy.Post(&Owner());
    }
};
COMPONENT(EnemyBone, Enemy);
}  // namespace
