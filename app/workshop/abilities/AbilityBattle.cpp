#include "app/workshop/abilities/AbilityBattle.h"

#include "app/workshop/TestBattle.h"
#include "app/workshop/scripts/DisableLevelUps.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/base/RandomStream.h"
#include "framework/Constant.h"

namespace {
void RemoveHeroAbility(Player& player) {
    player.LearntAbilities.SetAbility(Constant::HeroAbilityMin + player.Skin, /*level=*/0);
    player.GetComponent<ApplyAbility>()->ApplyLearntAbilities();
}

std::vector<int> GetEnemyIds(AbilityTrial::Opponents opponents) {
    constexpr int firstBoss = 20;
    if (opponents == AbilityTrial::Opponents::Boss) return {firstBoss};
    return {0, 1, 2, 0, 1, 2, 0, 1, 2, 0};  // the crowd consists of the three weakest kinds
}

// Spawns the targets for the tested ability in a circle around `center`. All targets get the same health, even if their
// enemy types differ.
void SpawnEnemiesAround(Point center, const std::vector<int>& enemyIds) {
    constexpr float radius = 3.5f;
    constexpr float maxHealthBonus = 10000;  // raises the maximum health of each type above AbilityBattle::EnemyHealth
    const float angleStep = 360.f / float(enemyIds.size());
    for (size_t i = 0; i < enemyIds.size(); i++) {
        const Direction direction = Direction::FromDegrees(angleStep * float(i));
        Factory::GetCurrent()->SpawnEnemy(enemyIds[i], center + direction * radius, maxHealthBonus);
    }
    AbilityBattle::RestoreHealthOfMeasuredEnemies();
}

void DisableCriticalHits(Player& player) { player.RateCrit = 0; }

// A hero with full health would not show the effect of healing abilities.
void ReduceHealthToMeasureHealing(Player& player) { player.SetHp(player.MaxHp / 2); }
}  // namespace

Player& AbilityBattle::Start(AbilityTrial::Opponents opponents) {
    constexpr int seed = 7;
    SeedRandomGenerators(seed);
    StartTestBattle();
    Player& player = *GetPlayer();
    DisableCriticalHits(player);
    DisableLevelUps(player);
    ReduceHealthToMeasureHealing(player);
    RemoveHeroAbility(player);
    SpawnEnemiesAround(player.Position(), GetEnemyIds(opponents));
    return player;
}

bool AbilityBattle::IsMeasured(const Enemy& enemy) { return enemy.MaxHp >= EnemyHealth; }

void AbilityBattle::RestoreHealthOfMeasuredEnemies() {
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies())
        if (IsMeasured(*enemy)) enemy->SetHp(EnemyHealth);
}

void AbilityBattle::KillAndReplaceWeakEnemy(Player& player) {
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies())
        if (!IsMeasured(*enemy)) enemy->Hit({.Agent = ObjectTag::Hero, .Value = EnemyHealth, .Source = &player});
    Factory::GetCurrent()->SpawnEnemy(/*enemyId=*/0, player.Position() + Vec{1.5f, 0});
}
