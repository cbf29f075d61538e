// Spawns the enemies and the supply planes of the pizza battle. Despite its name, this class is no zone. The enemies
// cross the map from one side to the other: they spawn outside of the screen, run to the edge of the map, and walk from
// there to the opposite edge. Tables and records call this battle `BattleFood` or `BF`.
#include "modes/pizza/ZoneBattleFood.h"

#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/SupportPlane.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"
#include "modes/pizza/EnemyBattleFood.h"
#include "modes/pizza/PowerUp.h"
#include "modes/pizza/ZoneBFData.h"
#include "save/Tuning.h"
#include "save/events/EventPeriods.h"

COMPONENT(ZoneBattleFood);

void ZoneBattleFood::OnWake() {
    // Nothing spawns before this event. It must be posted once per battle, because each post
    // starts another set of loops.
    Listen(On::SpawnEnemyBattleFood, &ZoneBattleFood::StartSpawning);
    Listen(On::DieEnemy, &ZoneBattleFood::OnEnemyDied);
}

void ZoneBattleFood::StartSpawning() {
    // Each row gets its own endless loop, so the delays and intervals of different rows do not
    // affect each other. The shared tag lets StopSpawningAndRemoveEnemies() end them all.
    for (const ZoneBattleFoodEntity& row : Base::ZoneBattleFood) Run(SpawnEnemies(row), TimingTag::BattleFood);
    Run(SpawnSupplyPlanes(), TimingTag::BattleFood);
}

void ZoneBattleFood::StopSpawningAndRemoveEnemies() {
    // The loops must end before the enemies are removed, or they would keep spawning new ones
    // afterwards.
    Routines::Kill(TimingTag::BattleFood);
    Factory::GetCurrent()->UnfreezeEnemies();
    Factory::GetCurrent()->Clear();
}

// Takes the row by value, so that the suspended routine keeps its own copy.
Routine ZoneBattleFood::SpawnEnemies(ZoneBattleFoodEntity spawnConfig) {
    co_await Seconds(spawnConfig.Delay);
    while (true) {
        SpawnEnemy(spawnConfig.IdEnemy);
        co_await Seconds(spawnConfig.IntervalSpawn);
    }
}

void ZoneBattleFood::SpawnEnemy(int enemyId) {
    const WalkPath path = PickRandomWalkPath();
    const Point spawnPosition{path.SpawnX, PickRandomYNearPlayer()};
    const LevelBFEntity& difficulty = Live::ZoneBF.GetDifficultyConfig();
    Enemy* enemy = Factory::GetCurrent()->SpawnEnemy(enemyId, spawnPosition, difficulty.HpBonus, difficulty.DmgBonus);
    // Only enemies that carry pizzas get a walk range. Without one, an EnemyBattleFood would stand
    // idle at its spawn position.
    if (auto* pizzaCarrier = dynamic_cast<EnemyBattleFood*>(enemy)) pizzaCarrier->SetWalkRange(path.StartX, path.EndX);
}

ZoneBattleFood::WalkPath ZoneBattleFood::PickRandomWalkPath() const {
    // The negative inset widens the area by half of the large enemy's width, so that no part of it
    // is visible when it spawns at the edge.
    const Rect visibleArea = Camera::GetCurrent()->GetVisibleArea().Inset(-EnemyBattleFood::HalfWidth);
    const float left = posLeft->WorldPosition().X;
    const float right = posRight->WorldPosition().X;
    constexpr int enemiesPerEnemyFromLeft = 3;  // one in three enemies comes from the left
    const bool comesFromLeft = MathExtension::Random(1, enemiesPerEnemyFromLeft) == 1;
    // Example: the left end is at -20. If the widened view begins at -25, the enemy spawns at -25
    // and first runs to -20. If the view begins at -8, it spawns at -20 and walks at once.
    if (comesFromLeft) return {.SpawnX = std::min(left, visibleArea.X), .StartX = left, .EndX = right};
    return {.SpawnX = std::max(right, visibleArea.MaxX()), .StartX = right, .EndX = left};
}

float ZoneBattleFood::PickRandomYNearPlayer() const {
    const float maxDistance = Tuning().RadiusSpawnEnemyBF;
    const float y = GetPlayer()->Position().Y + MathExtension::Random(-maxDistance, maxDistance);
    // Keeps the lane on the map: with the top at 5, a random 6.5 becomes 5. So enemies gather in
    // the outermost lane when the player is near the edge. The Y of posBottom must not exceed that
    // of posTop, as std::clamp requires.
    return std::clamp(y, posBottom->WorldPosition().Y, posTop->WorldPosition().Y);
}

Routine ZoneBattleFood::SpawnSupplyPlanes() {
    const float firstDelay = Tuning().TimeDelaySupport, interval = Tuning().TimeDurationSupport;
    co_await Seconds(firstDelay);
    while (true) {
        SpawnSupplyPlane();
        co_await Seconds(interval);
    }
}

void ZoneBattleFood::SpawnSupplyPlane() {
    SupportPlane& plane = *Pool::Spawn<SupportPlane>(*supportPlane, World::GetScene());
    // Chance plays no part in this draw; it applies only to killed enemies.
    const PowerUp powerUp = MathExtension::Random(PowerUp::GetAll());
    plane.StartDelivery({.SimultaneousCrates = {powerUp.Loot},
                         .DistanceRange = Tuning().RadiusDropSupport,
                         .FallSpeed = Tuning().SpeedArkSupport});
}

void ZoneBattleFood::OnEnemyDied(const EnemyDieData& death) {
    EventPeriods::RecordPlayerActionForEvent(GameEvent::BattleFood, PlayerAction::DefeatEnemy);
    const float difficultyBonus = Live::ZoneBF.GetDifficultyConfig().DropItem;
    // Each power-up is rolled separately, so one enemy can drop several or none. The bonus raises
    // every chance: with .05 and a bonus of .02, the roll uses .07.
    for (const PowerUp& powerUp : PowerUp::GetAll()) {
        const bool isDropped = MathExtension::RollChance(powerUp.Chance + difficultyBonus);
        if (isDropped) powerUp.DropNear(death.Position);
    }
}
