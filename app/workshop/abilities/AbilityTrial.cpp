#include "app/workshop/abilities/AbilityTrial.h"

#include <fmt/format.h>

#include "app/workshop/TestBattle.h"
#include "app/workshop/scripts/Steering.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "content/battle/Hero.h"
#include "engine/Step.h"
#include "engine/base/RandomStream.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"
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

// Starts a battle against a crowd or a boss. The hero has no abilities and half of the maximum health.
Player& StartBattle(AbilityTrial::Opponents opponents) {
    constexpr int firstBoss = 20, crowdSize = 10, crowdEnemyTypes = 3;
    constexpr float distance = 3.5f;
    SeedRandomGenerators(7);
    StartTestBattle();
    Player& player = *Player::S();
    player.RateCrit = 0;
    player.Level = int(Tuning().LevelUp.size()) - 1;  // prevents level-ups, which would interrupt the battle
    player.SetHp(player.MaxHp / 2);
    player.Picks.SetAbility(Constant::HeroAbilityMin + player.Skin, 0);
    player.GetComponent<ApplyAbility>()->ActivateNewAbilities();
    bool isBossFight = opponents == AbilityTrial::Opponents::Boss;
    int enemyCount = isBossFight ? 1 : crowdSize;
    for (int i = 0; i < enemyCount; i++) {
        Direction direction = Direction::FromDegrees(360.f / float(enemyCount) * float(i));
        int enemyId = isBossFight ? firstBoss : i % crowdEnemyTypes;
        Factory::GetCurrent()->SpawnEnemy(enemyId, player.Position() + direction * distance, EnemyHealth);
    }
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) enemy->SetHp(EnemyHealth);
    return player;
}

// Some ultimates require a second ability to merge with. Merges the first suitable one.
void MergeSupportedAbility(const AbilityEntity& ability, AbilityModel& picks) {
    for (auto& other : Base::Ability) {
        if (std::ranges::count(other.SupportSupremeAbility, ability.Index) == 0) continue;
        picks.AbilityMerged[other.Index] = other;
        return;
    }
}

// Kills one enemy and spawns another, because some abilities are triggered by kills.
void KillOneEnemy(Player& player) {
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies())
        if (IsMortal(*enemy)) enemy->Hit({.Agent = ObjectTag::Hero, .Value = EnemyHealth, .Source = &player});
    Factory::GetCurrent()->SpawnEnemy(0, player.Position() + Vec{1.5f, 0});
}

// Adds the hits, damage and effects of this step to the results, and restores the enemies' health. Returns the number
// of enemies hit.
int AddResults(AbilityTrial& result) {
    int hits = 0;
    for (Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) {
        if (IsMortal(*enemy)) continue;
        if (enemy->Hp < EnemyHealth) {
            hits++;
            result.Damage += EnemyHealth - enemy->Hp;
        }
        enemy->SetHp(EnemyHealth);
        result.Froze |= enemy->IsFrozen();
        result.Stunned |= enemy->IsStunned();
        result.Burned |= enemy->IsBurning();
    }
    result.Hits += hits;
    return hits;
}
}  // namespace

std::vector<AbilityStage> AbilityStage::GetStagesToMeasure(const AbilityEntity& ability) {
    int lastLevel = ability.Max - int(ability.Evolution.size());
    std::vector<AbilityStage> growths{{"level 1", 1, {}}, {fmt::format("level {}", lastLevel), lastLevel, {}}};
    if (!ability.Evolution.empty())
        for (int branch : {0, 1, 2}) growths.push_back({fmt::format("branch {}", branch), lastLevel, {branch}});
    if (ability.Style == AbilityStyle::Attack)
        growths.push_back({"ultimate", lastLevel, {0, 1, AbilityModel::Ultimate}});
    return growths;
}

AbilityTrial AbilityTrial::Run(const AbilityEntity& ability, const AbilityStage& stage, Opponents opponents,
                               const std::function<void(int step, int hits)>& onStep) {
    constexpr int stepsPerDirection = 200;
    Player& player = StartBattle(opponents);
    int heroOfAbility = ability.Index - Constant::HeroAbilityMin;
    if (Base::Hero.Find(heroOfAbility)) player.SetSkin(heroOfAbility);
    player.SpeedMove.Base = 2.4f;
    std::vector<float> valuesBefore = GetPropertyValues(player);
    for (int branch : stage.Evolutions) player.Picks.AcceptEvolution(ability.Index, branch);
    if (ability.MergeSkill) MergeSupportedAbility(ability, player.Picks);
    player.Picks.SetAbility(ability.Index, stage.Level);
    player.GetComponent<ApplyAbility>()->ActivateNewAbilities();

    AbilityTrial result;
    Direction direction;
    for (int step = 0; step < Steps; step++) {
        bool isReturning = step / stepsPerDirection % 2 == 1;
        // The hero walks back and forth through the enemies, which follow.
        player.SteerDirection = Direction({isReturning ? -1.f : 1.f, 0});
        if (opponents == Opponents::Boss) {
            direction = ChooseMoveDirection(player, direction);
            player.SteerDirection = direction;
        }
        if (ability.Style == AbilityStyle::Defense && step % Time::StepsPerSecond == 0) KillOneEnemy(player);
        StepWorld();
        onStep(step, AddResults(result));
    }

    std::vector<float> valuesAfter = GetPropertyValues(player);
    for (size_t i = 0; i < valuesAfter.size(); i++)
        if (valuesAfter[i] != valuesBefore[i])
            result.Changes.push_back({properties[i].Name, valuesBefore[i], valuesAfter[i]});
    return result;
}
