// Measures what an ability does in ten seconds. A hero with this ability fights enemies with 10000 health each. After
// each step, the health that they have lost is recorded and restored. So the enemies never die, and each step can be
// measured on its own. Run() at the end shows the whole trial.
#include "app/workshop/abilities/AbilityTrial.h"

#include "app/workshop/abilities/AbilityBattle.h"
#include "app/workshop/scripts/Steering.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "content/battle/Hero.h"
#include "engine/Step.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "save/run/Ability.h"

namespace {
constexpr float WalkingSpeed = 2.4f;  // the same for all heroes, so that the results are comparable

// Some ultimates have an effect only after the player has merged them with one of several other abilities. Merges the
// first of these.
void MergeWithFirstSupporter(const AbilityEntity& ability, AbilityModel& learntAbilities) {
    const std::vector<const AbilityEntity*> supporters = Base::Ability.GetSupportSupremeAbilities(ability.Index);
    if (supporters.empty()) return;
    const AbilityEntity& supporter = *supporters.front();
    learntAbilities.AbilityMerged[supporter.Index] = supporter;
}

// Changes the player's hero if the ability is the signature ability of another hero.
void SwitchToHeroOfAbility(const AbilityEntity& ability, Player& player) {
    const int heroId = ability.Index - Constant::HeroAbilityMin;  // the IDs of signature abilities start there
    if (Base::Hero.Find(heroId)) player.SetSkin(heroId);
}

void ActivateAbility(const AbilityEntity& ability, const AbilityStage& stage, Player& player) {
    for (int evolution : stage.Evolutions) player.LearntAbilities.AcceptEvolution(ability.Index, evolution);
    if (ability.MergeSkill) MergeWithFirstSupporter(ability, player.LearntAbilities);
    player.LearntAbilities.SetAbility(ability.Index, stage.Level);
    player.GetComponent<ApplyAbility>()->ApplyLearntAbilities();
}

// Returns the direction of a hero that walks back and forth through the enemies.
Direction GetPatrolDirection(int step) {
    constexpr int stepsPerDirection = 200;
    const bool isReturning = step / stepsPerDirection % 2 == 1;
    return Direction({isReturning ? -1.f : 1.f, 0});
}

// Some defensive abilities have an effect only when the hero kills an enemy.
bool MayReactToKills(const AbilityEntity& ability) { return ability.Style == AbilityStyle::Defense; }

std::vector<const Enemy*> GetMeasuredEnemies() {
    std::vector<const Enemy*> enemies;
    for (const Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies())
        if (AbilityBattle::IsMeasured(*enemy)) enemies.push_back(enemy);
    return enemies;
}

// Returns how much health the enemy has lost in the current step.
float GetLostHealth(const Enemy* enemy) { return AbilityBattle::EnemyHealth - enemy->Hp; }

// Returns the number of enemies that the ability has hit in the current step.
int CountHits() {
    return int(
        std::ranges::count_if(GetMeasuredEnemies(), [](const Enemy* enemy) { return GetLostHealth(enemy) > 0; }));
}

// Adds the effects of the current step to the results.
void RecordStep(int step, int hitCount, AbilityTrial& trial) {
    trial.Hits += hitCount;
    if (hitCount > trial.MostHitsInOneStep) {
        trial.MostHitsInOneStep = hitCount;
        trial.StepWithMostHits = step;
    }
    for (const Enemy* enemy : GetMeasuredEnemies()) {
        trial.Damage += std::max(GetLostHealth(enemy), 0.f);
        trial.Froze |= enemy->IsFrozen();
        trial.Stunned |= enemy->IsStunned();
        trial.Burned |= enemy->IsBurning();
    }
}
}  // namespace

AbilityTrial AbilityTrial::Run(const AbilityEntity& ability, const AbilityStage& stage, Opponents opponents,
                               const std::function<void(int step, int hits)>& onStep) {
    const bool isBossFight = opponents == Opponents::Boss;
    Player& player = AbilityBattle::Start(opponents);
    SwitchToHeroOfAbility(ability, player);
    player.SpeedMove.Base = WalkingSpeed;
    const std::vector<float> initialValues = GetHeroProperties(player);
    ActivateAbility(ability, stage, player);

    AbilityTrial trial;
    Direction direction;
    for (int step = 0; step < Steps; step++) {
        direction = isBossFight ? ChooseMoveDirection(player, direction) : GetPatrolDirection(step);
        Script::MoveJoystick(direction);
        const bool isNewSecond = step % Time::StepsPerSecond == 0;
        if (isNewSecond && MayReactToKills(ability)) AbilityBattle::KillAndReplaceWeakEnemy(player);
        StepWorld();
        const int hitCount = CountHits();
        RecordStep(step, hitCount, trial);
        AbilityBattle::RestoreHealthOfMeasuredEnemies();
        onStep(step, hitCount);
    }
    Script::MoveJoystick({});  // otherwise, the next trial would start with a walking hero
    trial.Changes = FindPropertyChanges(initialValues, GetHeroProperties(player));
    return trial;
}
