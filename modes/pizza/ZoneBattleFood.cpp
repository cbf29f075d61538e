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

COMPONENT(ZoneBattleFood)

using MathExtension::Random;

void ZoneBattleFood::OnWake() {
    Listen(On::SpawnEnemyBattleFood, &ZoneBattleFood::StartSpawning);
    Listen(On::DieEnemy, &ZoneBattleFood::OnEnemyDied);
}

void ZoneBattleFood::StartSpawning() {
    for (const ZoneBattleFoodEntity& row : Base::ZoneBattleFood) Run(SpawnEnemies(row), TimingTag::BattleFood);
    Run(SpawnSupplyPlanes(), TimingTag::BattleFood);
}

void ZoneBattleFood::EndGame() {
    Routines::Kill(TimingTag::BattleFood);
    Factory::GetCurrent()->UnfreezeEnemies();
    Factory::GetCurrent()->Clear();
}

Routine ZoneBattleFood::SpawnEnemies(ZoneBattleFoodEntity spawnConfig) {
    co_await Seconds(spawnConfig.Delay);
    for (;;) {
        SpawnEnemy(spawnConfig.IdEnemy);
        co_await Seconds(spawnConfig.IntervalSpawn);
    }
}

// Spawns an enemy outside of the screen, at about the player's height. One third of the enemies come from the left, and
// all others from the right.
void ZoneBattleFood::SpawnEnemy(int enemyId) {
    Rect visibleArea = Camera::GetCurrent()->GetVisibleArea().Inset(-EnemyBattleFood::HalfWidth);
    float startX = posRight->WorldPosition().X, endX = posLeft->WorldPosition().X;
    float spawnX = std::max(startX, visibleArea.MaxX());
    if (MathExtension::RandomBool()) {
        std::swap(startX, endX);
        spawnX = std::min(startX, visibleArea.X);
    }
    float spread = Tuning().RadiusSpawnEnemyBF;
    float spawnY = std::clamp(Player::S()->Position().Y + Random(-spread, spread), posBottom->WorldPosition().Y,
                              posTop->WorldPosition().Y);
    const LevelBFEntity& level = Live::ZoneBF.GetEntity();
    Enemy* enemy = Factory::GetCurrent()->SpawnEnemy(enemyId, {spawnX, spawnY}, level.HpBonus, level.DmgBonus);
    if (auto* carrier = dynamic_cast<EnemyBattleFood*>(enemy)) carrier->SetWalkRange(startX, endX);
}

Routine ZoneBattleFood::SpawnSupplyPlanes() {
    co_await Seconds(Tuning().TimeDelaySupport);
    for (;;) {
        SpawnSupplyPlane();
        co_await Seconds(Tuning().TimeDurationSupport);
    }
}

void ZoneBattleFood::SpawnSupplyPlane() {
    std::vector<PowerUp> powerUps = PowerUp::GetAll();
    Pool::Spawn<SupportPlane>(*supportPlane, World::GetScene())
        ->Set({.FinalDrops = {Random(powerUps).Loot},
               .DistanceRange = Tuning().RadiusDropSupport,
               .Speed = Tuning().SpeedArkSupport});
}

void ZoneBattleFood::OnEnemyDied(const EnemyDieData& death) {
    EventPeriods::RecordPlayerActionForEvent(GameEvent::BattleFood, PlayerAction::DefeatEnemy);
    for (const PowerUp& powerUp : PowerUp::GetAll())
        if (MathExtension::RandomInRange(Live::ZoneBF.GetEntity().DropItem + powerUp.Chance))
            powerUp.DropNear(death.Position);
}
