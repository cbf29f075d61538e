// The enemies that carry pizzas. They do not fight, but cross the map from one side to the other.
#include "modes/pizza/EnemyBattleFood.h"

#include "battle/fight/BattleRules.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "framework/Events.h"
#include "modes/pizza/ZoneBFData.h"
#include "panels/dialogs/UIWarning.h"

// Skips the spawn animation, because the enemy spawns outside of the screen.
Routine EnemyBattleFood::PlaySpawnAnimation() {
    direction = 0;
    StartFighting();
    co_return;
}

void EnemyBattleFood::SetWalkRange(float fromX, float toX) {
    walkStartX = fromX;
    walkEndX = toX;
    const bool walksRight = toX > Position().X;
    direction = walksRight ? 1 : -1;
    FaceTowards(direction);
}

void EnemyBattleFood::ExplosionForce(const ExplosionForceData& force) {
    ExplosionForceData horizontalForce = force;
    horizontalForce.Form.Y = Position().Y;
    Enemy::ExplosionForce(horizontalForce);
}

// Moves the enemy by one step. The enemy runs to the start of its walk range, walks through the range, and then runs
// off the screen. Slowing effects have no effect on this enemy.
void EnemyBattleFood::WalkOneStep() {
    constexpr float runningSpeedFactor = 10;
    const bool isStanding = direction == 0;  // until SetWalkRange() is called
    SetStatus(isStanding ? HumanStatus::Idle : HumanStatus::Move);
    if (isStanding) return;
    const bool hasReachedStart = GetDistanceWalkedPast(walkStartX) >= 0;
    const bool hasPassedEnd = GetDistanceWalkedPast(walkEndX) > 0;
    const bool isWalking = hasReachedStart && !hasPassedEnd;
    const float speedFactor = isWalking ? 1 : runningSpeedFactor;
    Owner().Position.X += direction * Entity->SpeedMove * speedFactor * Time::Delta();
    if (hasPassedEnd && !IsOnScreen()) Disappear();
}

bool EnemyBattleFood::IsOnScreen() const {
    const Rect areaWithMargin = Camera::GetCurrent()->GetVisibleArea().Inset(-HalfWidth);
    return areaWithMargin.Contains(Position());
}

void EnemyBattleFood::Disappear() {
    Despawn();
    On::DisappearEnemyBF.Post({.Victim = this, .Id = Entity->Id, .Position = Position()});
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
