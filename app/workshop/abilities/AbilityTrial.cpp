#include "app/workshop/abilities/AbilityTrial.h"

#include <fmt/format.h>

#include "app/workshop/TestBattle.h"
#include "app/workshop/scripts/DisableLevelUps.h"
#include "app/workshop/scripts/Steering.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "content/battle/Hero.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/run/Ability.h"

namespace {
constexpr float EnemyHealth = 10000;  // health of each enemy, which is restored after each step

// Whether the enemy can die. The health of all other enemies is restored after each step.
bool IsMortal(const Enemy& enemy) { return enemy.MaxHp < EnemyHealth; }

// Returns the damage that a hit of 100 would cause to the hero.
float GetDamageTaken(Player& player) {
    DamageData damage{.Value = 100};
    On::BeforeHitHero.Post({player, damage});
    return damage.Value;
}

// A property of the hero that abilities can change.
struct Property {
    const char* Name;
    float (*GetValue)(Player&);
};
const Property properties[] = {
    {"damage", [](Player& player) -> float { return player.Dmg; }},
    {"health", [](Player& player) -> float { return player.MaxHp; }},
    {"remaining health", [](Player& player) -> float { return player.Hp / player.MaxHp; }},
    {"speed", [](Player& player) -> float { return player.SpeedMove; }},
    {"damage taken", GetDamageTaken},
    {"luck", [](Player& player) -> float { return player.Luck; }},
    {"body size", [](Player& player) -> float { return player.Size; }},
    {"blade speed", [](Player& player) -> float { return player.RotateSpeed; }},
    {"experience", [](Player& player) -> float { return player.ExpBonus; }},
    {"pickup radius", [](Player& player) -> float { return player.OrbRangeFactor; }},
    {"ability size", [](Player& player) -> float { return player.GetComponent<ApplyAbility>()->SizeBonus; }},
    {"cooldown reduction",
     [](Player& player) -> float { return player.GetComponent<ApplyAbility>()->CooldownReduction; }},
    {"ability duration", [](Player& player) -> float { return player.GetComponent<ApplyAbility>()->DurationFactor; }},
};
std::vector<float> GetPropertyValues(Player& player) {
    std::vector<float> values;
    for (auto& property : properties) values.push_back(property.GetValue(player));
    return values;
}

void RemoveHeroAbility(Player& player) {
    constexpr int notLearnt = 0;
    player.LearntAbilities.SetAbility(Constant::HeroAbilityMin + player.Skin, notLearnt);
    player.GetComponent<ApplyAbility>()->ActivateNewAbilities();
}

std::vector<int> GetEnemyIds(AbilityTrial::Opponents opponents) {
    constexpr int firstBoss = 20;
    if (opponents == AbilityTrial::Opponents::Boss) return {firstBoss};
    return {0, 1, 2, 0, 1, 2, 0, 1, 2, 0};
}

void RestoreEnemyHealth() {
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) enemy->SetHp(EnemyHealth);
}

// Spawns the enemies in a circle around `center`.
void SpawnEnemies(const std::vector<int>& enemyIds, Point center) {
    constexpr float radius = 3.5f;
    constexpr float healthBonus = 10000;  // raises the maximum health above `EnemyHealth`
    const float angleStep = 360.f / float(enemyIds.size());
    for (size_t i = 0; i < enemyIds.size(); i++) {
        const Direction direction = Direction::FromDegrees(angleStep * float(i));
        Factory::GetCurrent()->SpawnEnemy(enemyIds[i], center + direction * radius, healthBonus);
    }
    RestoreEnemyHealth();
}

// Starts a battle against a crowd or a boss. The hero has no abilities and half of the maximum health.
Player& StartBattle(AbilityTrial::Opponents opponents) {
    constexpr int seed = 7;
    SeedRandomGenerators(seed);
    StartTestBattle();
    Player& player = *Player::S();
    player.RateCrit = 0;
    DisableLevelUps(player);
    player.SetHp(player.MaxHp / 2);
    RemoveHeroAbility(player);
    SpawnEnemies(GetEnemyIds(opponents), player.Position());
    return player;
}

// Some ultimates require a second ability to merge with. Merges the first suitable one.
void MergeSupportedAbility(const AbilityEntity& ability, AbilityModel& picks) {
    const std::vector<const AbilityEntity*> supporters = Base::Ability.GetSupportSupremeAbilities(ability.Index);
    if (supporters.empty()) return;
    const AbilityEntity& supporter = *supporters.front();
    picks.AbilityMerged[supporter.Index] = supporter;
}

// Changes the hero if the ability belongs to another one.
void SelectHeroOfAbility(const AbilityEntity& ability, Player& player) {
    const int heroId = ability.Index - Constant::HeroAbilityMin;
    if (Base::Hero.Find(heroId)) player.SetSkin(heroId);
}

void ActivateAbility(const AbilityEntity& ability, const AbilityStage& stage, Player& player) {
    for (int evolution : stage.Evolutions) player.LearntAbilities.AcceptEvolution(ability.Index, evolution);
    if (ability.MergeSkill) MergeSupportedAbility(ability, player.LearntAbilities);
    player.LearntAbilities.SetAbility(ability.Index, stage.Level);
    player.GetComponent<ApplyAbility>()->ActivateNewAbilities();
}

// Returns the direction of a hero that walks back and forth through the enemies.
Direction GetPatrolDirection(int step) {
    constexpr int stepsPerDirection = 200;
    const bool isReturning = step / stepsPerDirection % 2 == 1;
    return Direction({isReturning ? -1.f : 1.f, 0});
}

// Kills the only mortal enemy and spawns another, because some abilities are triggered by kills.
void KillOneEnemy(Player& player) {
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies())
        if (IsMortal(*enemy)) enemy->Hit({.Agent = ObjectTag::Hero, .Value = EnemyHealth, .Source = &player});
    constexpr int enemyId = 0;
    Factory::GetCurrent()->SpawnEnemy(enemyId, player.Position() + Vec{1.5f, 0});
}

void AddEffects(const Enemy& enemy, AbilityTrial& trial) {
    trial.Froze |= enemy.IsFrozen();
    trial.Stunned |= enemy.IsStunned();
    trial.Burned |= enemy.IsBurning();
}

// Adds the hits, damage and effects of this step to the results, and restores the enemies' health. Returns the number
// of enemies hit.
int MeasureStep(AbilityTrial& trial) {
    int hitCount = 0;
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) {
        if (IsMortal(*enemy)) continue;
        if (enemy->Hp < EnemyHealth) {
            hitCount++;
            trial.Damage += EnemyHealth - enemy->Hp;
        }
        enemy->SetHp(EnemyHealth);
        AddEffects(*enemy, trial);
    }
    trial.Hits += hitCount;
    return hitCount;
}

std::vector<AbilityTrial::Change> FindChanges(const std::vector<float>& valuesBefore,
                                              const std::vector<float>& valuesAfter) {
    std::vector<AbilityTrial::Change> changes;
    for (size_t i = 0; i < std::size(properties); i++)
        if (valuesBefore[i] != valuesAfter[i])
            changes.push_back({.Property = properties[i].Name, .Before = valuesBefore[i], .After = valuesAfter[i]});
    return changes;
}
}  // namespace

std::vector<AbilityStage> AbilityStage::GetStagesToMeasure(const AbilityEntity& ability) {
    const int lastLevel = ability.Max - int(ability.Evolution.size());
    std::vector<AbilityStage> stages{{.Name = "level 1", .Level = 1},
                                     {.Name = fmt::format("level {}", lastLevel), .Level = lastLevel}};
    if (!ability.Evolution.empty())
        for (int branch : {0, 1, 2})
            stages.push_back({.Name = fmt::format("branch {}", branch), .Level = lastLevel, .Evolutions = {branch}});
    if (ability.Style == AbilityStyle::Attack)
        stages.push_back({.Name = "ultimate", .Level = lastLevel, .Evolutions = {0, 1, AbilityModel::Ultimate}});
    return stages;
}

AbilityTrial AbilityTrial::Run(const AbilityEntity& ability, const AbilityStage& stage, Opponents opponents,
                               const std::function<void(int step, int hits)>& onStep) {
    constexpr float walkingSpeed = 2.4f;
    const bool isBossFight = opponents == Opponents::Boss;
    Player& player = StartBattle(opponents);
    SelectHeroOfAbility(ability, player);
    player.SpeedMove.Base = walkingSpeed;
    const std::vector<float> initialValues = GetPropertyValues(player);
    ActivateAbility(ability, stage, player);

    AbilityTrial trial;
    Direction direction;
    for (int step = 0; step < Steps; step++) {
        direction = isBossFight ? ChooseMoveDirection(player, direction) : GetPatrolDirection(step);
        player.SteerDirection = direction;
        const bool isNewSecond = step % Time::StepsPerSecond == 0;
        if (ability.Style == AbilityStyle::Defense && isNewSecond) KillOneEnemy(player);
        StepWorld();
        const int hitCount = MeasureStep(trial);
        onStep(step, hitCount);
    }
    trial.Changes = FindChanges(initialValues, GetPropertyValues(player));
    return trial;
}
