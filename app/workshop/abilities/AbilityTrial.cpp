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
constexpr float Health = 10000;  // health of each enemy, restored after each step

// Whether the enemy can die. All others have their health restored after each step.
bool IsMortal(const Enemy& enemy) { return enemy.MaxHp < Health; }

// Returns how much damage the hero takes from a hit of 100.
float Hurt(Player& player) {
    DamageData damage{.Value = 100};
    On::BeforeHitHero.Post({player, damage});
    return damage.Value;
}

// A property of the hero that abilities can change.
struct Trait {
    const char* Name;
    float (*Of)(Player&);
};
const Trait traits[] = {
    {"damage", [](Player& p) -> float { return p.Dmg; }},
    {"health", [](Player& p) -> float { return p.MaxHp; }},
    {"healed", [](Player& p) -> float { return p.Hp / p.MaxHp; }},
    {"speed", [](Player& p) -> float { return p.SpeedMove; }},
    {"hurt", Hurt},
    {"luck", [](Player& p) -> float { return p.Luck; }},
    {"figure", [](Player& p) -> float { return p.Size; }},
    {"blades", [](Player& p) -> float { return p.RotateSpeed; }},
    {"experience", [](Player& p) -> float { return p.ExpBonus; }},
    {"reach", [](Player& p) -> float { return p.OrbRangeFactor; }},
    {"size", [](Player& p) -> float { return p.Get<ApplyAbility>()->SizeBonus; }},
    {"sooner", [](Player& p) -> float { return p.Get<ApplyAbility>()->CooldownReduction; }},
    {"duration", [](Player& p) -> float { return p.Get<ApplyAbility>()->DurationFactor; }},
};
std::vector<float> TraitsOf(Player& player) {
    std::vector<float> values;
    for (auto& trait : traits) values.push_back(trait.Of(player));
    return values;
}

// Starts a battle with the hero surrounded by enemies, without abilities and with half of the health.
Player& Begin(AbilityTrial::Opponents foes) {
    constexpr int firstBoss = 20;
    constexpr float away = 3.5f;
    SeedRandom(7);
    StartTestBattle();
    Player& player = *Player::S();
    player.RateCrit = 0;
    player.Level = int(Tuning().LevelUp.size()) - 1;  // the highest level, so that no level-up interrupts the battle
    player.SetHp(player.MaxHp / 2);
    player.Picks.SetAbility(Constant::HeroAbilityMin + player.Skin, 0);
    player.Get<ApplyAbility>()->LearnNewPicks();
    int enemies = foes == AbilityTrial::Opponents::Boss ? 1 : 10;
    for (int i = 0; i < enemies; i++) {
        Direction side = Direction::FromDegrees(360.f / float(enemies) * float(i));
        int kind = foes == AbilityTrial::Opponents::Boss ? firstBoss : i % 3;
        Factory::S()->SpawnEnemy(kind, player.Position() + side * away, Health);
    }
    for (Enemy* enemy : Factory::S()->GetLivingEnemies()) enemy->SetHp(Health);
    return player;
}

// Some ultimates merge with a second ability. Merges the first one that fits.
void MergeInto(const AbilityEntity& ability, AbilityModel& picks) {
    for (auto& other : Base::Ability) {
        if (std::ranges::count(other.SupportSupremeAbility, ability.Index) == 0) continue;
        picks.AbilityMerged[other.Index] = other;
        return;
    }
}

// Kills one enemy and spawns another, because some abilities are triggered by kills.
void KillOne(Player& player) {
    for (Enemy* enemy : Factory::S()->GetLivingEnemies())
        if (IsMortal(*enemy)) enemy->Hit({.Agent = ObjectTag::Hero, .Value = Health, .Source = &player});
    Factory::S()->SpawnEnemy(0, player.Position() + Vec{1.5f, 0});
}

// Adds the hits, damage and effects of this step to the results, and restores the enemies' health. Returns the number
// of enemies hit.
int Count(AbilityTrial& trial) {
    int hits = 0;
    for (Enemy* enemy : Factory::S()->GetLivingEnemies()) {
        if (IsMortal(*enemy)) continue;
        if (enemy->Hp < Health) {
            hits++;
            trial.Damage += Health - enemy->Hp;
        }
        enemy->SetHp(Health);
        trial.Froze |= enemy->IsFrozen();
        trial.Stunned |= enemy->IsStunned();
        trial.Burned |= enemy->IsBurning();
    }
    trial.Hits += hits;
    return hits;
}
}  // namespace

std::vector<Growth> Growth::GetAll(const AbilityEntity& ability) {
    int last = ability.Max - int(ability.Evolution.size());
    std::vector<Growth> growths{{"level 1", 1, {}}, {fmt::format("level {}", last), last, {}}};
    if (!ability.Evolution.empty())
        for (int branch : {0, 1, 2}) growths.push_back({fmt::format("branch {}", branch), last, {branch}});
    if (ability.Style == AbilityStyle::Attack) growths.push_back({"ultimate", last, {0, 1, AbilityModel::Ultimate}});
    return growths;
}

AbilityTrial AbilityTrial::Run(const AbilityEntity& ability, const Growth& growth, Opponents opponents,
                               const std::function<void(int step, int hits)>& onStep) {
    constexpr int stepsOneWay = 200;
    Player& player = Begin(opponents);
    if (int skin = ability.Index - Constant::HeroAbilityMin; Base::Hero.Find(skin)) player.SetSkin(skin);
    player.SpeedMove.Base = 2.4f;
    std::vector<float> before = TraitsOf(player);
    for (int branch : growth.Branches) player.Picks.AcceptEvolution(ability.Index, branch);
    if (ability.MergeSkill) MergeInto(ability, player.Picks);
    player.Picks.SetAbility(ability.Index, growth.Level);
    player.Get<ApplyAbility>()->LearnNewPicks();

    AbilityTrial trial;
    Direction way;
    for (int step = 0; step < Steps; step++) {
        bool isWayBack = step / stepsOneWay % 2 == 1;
        player.SteerDirection =
            Direction({isWayBack ? -1.f : 1.f, 0});  // back and forth, through the enemies that follow
        if (opponents == Opponents::Boss) player.SteerDirection = way = GetBestDirection(player, way);
        if (ability.Style == AbilityStyle::Defense && step % Time::StepsPerSecond == 0) KillOne(player);
        StepWorld();
        onStep(step, Count(trial));
    }

    std::vector<float> after = TraitsOf(player);
    for (size_t i = 0; i < after.size(); i++)
        if (after[i] != before[i]) trial.Changes.push_back({traits[i].Name, before[i], after[i]});
    return trial;
}
