// Adds the script command `every card`, which checks that all offered cards have an effect.
// The command plays the same battle with and without each card, evolution and ultimate. Offered cards must change the
// battle, and withheld cards must not. Each battle runs in a forked process with the same random seed.
#include <fmt/format.h>

#include "app/workshop/scripts/DisableLevelUps.h"
#include "battle/abilities/AbilityRequirements.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Strike.h"
#include "battle/fighters/Player.h"
#include "engine/base/RandomStream.h"
#include "engine/script/Copy.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
using Branches = std::vector<int>;

// Returns all values of a battle that a player could notice: experience, loot, and the health and positions of all
// fighters.
std::vector<double> GetNoticeableState() {
    std::vector<double> state{double(Player::S()->Progress)};
    for (auto& [type, amount] : Live::Zone.Currency) state.push_back(double(amount));
    for (const Human* fighter : World::GetScene().FindComponentsInChildren<Human>())
        state.insert(state.end(), {fighter->Hp, fighter->Position().X, fighter->Position().Y});
    return state;
}

// The conditions of a test battle. Some cards have an effect only against weak enemies or from a greater distance.
struct BattleSettings {
    int Seed;
    float DamageFactor;     // factor for the hero's damage
    float DistanceToEnemy;  // distance that the hero keeps to the nearest enemy
};
const BattleSettings battles[] = {{5, 1, 1},   {6, .2f, 2.5f}, {7, .05f, 4}, {8, .2f, 1},
                                  {9, .2f, 7}, {10, 1, 2},     {11, .2f, 3}, {12, .05f, 1.5f}};

// The card that the hero has in a test battle, with its level and evolutions.
struct Hand {
    const AbilityEntity* Card = nullptr;
    int Levels = 0;
    Branches Evolutions;
    auto operator<=>(const Hand&) const = default;
};
void ApplyHand(const Hand& hand, const BattleSettings& battle) {
    Player& player = *Player::S();
    DisableLevelUps(player);
    constexpr float healthFactor = 30;
    player.MaxHp *= healthFactor;
    player.SetHp(player.MaxHp / 2);
    player.Dmg.Base *= battle.DamageFactor;
    if (hand.Card) {
        player.Picks.Ability[hand.Card->Index] += hand.Levels;
        for (int branch : hand.Evolutions) player.Picks.AcceptEvolution(hand.Card->Index, branch);
    }
    // Adds another ability, because some cards only improve other abilities.
    player.Picks.Ability[int(AbilityType::Bomb)]++;
    player.GetComponent<ApplyAbility>()->ActivateNewAbilities();
}

// Returns the direction in which the hero walks. The hero approaches the nearest enemy and walks around it. Every few
// seconds, the hero stands still, because some cards have an effect only while the hero stands.
Vec GetWalkDirection(int second, float distanceToEnemy) {
    constexpr int walkingSeconds = 4, period = 8;
    Player& player = *Player::S();
    auto enemies = FindHostileFighters(Shape::MakeCircle(player.Position(), 100), &player);
    if (second % period >= walkingSeconds || enemies.empty()) return {};
    auto distance = [&](Collider* c) { return Distance(c->Owner().WorldPosition(), player.Position()); };
    Collider* nearest = *std::ranges::min_element(enemies, {}, distance);
    Vec direction = Direction(nearest->Owner().WorldPosition() - player.Position());
    return distance(nearest) > distanceToEnemy ? direction : direction.Rotated(second % 2 ? 90.f : 120.f);
}
void FightForSecond(int second, float distanceToEnemy) {
    constexpr int decisionsPerSecond = 10;
    for (int i = 0; i < decisionsPerSecond; i++) {
        Script::MoveJoystick(GetWalkDirection(second, distanceToEnemy));
        Script::SimulateGame(1. / decisionsPerSecond);
    }
}

class Comparison {
public:
    explicit Comparison(int seconds) : seconds(seconds) {}

    // Whether the battles with both hands are identical in all settings.
    bool AreEqual(const Hand& firstHand, const Hand& secondHand) {
        return std::ranges::all_of(battles, [&](const BattleSettings& battle) {
            std::string& result = results[{firstHand, battle.Seed}];
            if (result.empty()) result = Play(firstHand, battle, "");
            return Play(secondHand, battle, result) == result;
        });
    }

private:
    // Plays a battle and returns one line for each second. Stops after the first line that differs from `expected`.
    std::string Play(const Hand& hand, const BattleSettings& battle, const std::string& expected) const {
        return Script::RunInFork([&] {
            ApplyHand(hand, battle);
            SeedRandomGenerators(battle.Seed);
            std::string lines;
            for (int i = 0; i < seconds && (expected.empty() || expected.starts_with(lines)); i++) {
                FightForSecond(i, battle.DistanceToEnemy);
                lines += fmt::format("{}\n", fmt::join(GetNoticeableState(), " "));
            }
            return lines;
        });
    }

    int seconds;
    std::map<std::pair<Hand, int>, std::string> results;  // results of complete battles, by hand and seed
};

// Whether the current hero can learn this card. Returns false for abilities of other heroes and weapons.
bool CanLearn(const AbilityEntity& card) {
    bool isOwn = card.Index < Constant::HeroAbilityMin || Player::S()->Picks.GetLevelAbility(card.Index) > 0;
    return isOwn && !card.IsOneTimeReward() && Save::User.CheckUnlockZoneAbility(card.Unlock);
}
// Returns the number of the card's levels, without evolutions.
int GetLevelCount(const AbilityEntity& card) { return card.Max - int(card.Evolution.size()); }

// Returns the offered cards and evolutions that have no effect, each with a description. If `candidates` is not empty,
// checks only its entries.
std::map<std::string, std::string> FindIneffectiveCards(int seconds,
                                                        const std::map<std::string, std::string>& candidates) {
    Comparison comparison(seconds);
    std::map<std::string, std::string> ineffective;
    auto expectEffect = [&](const AbilityEntity& card, const std::string& suffix, const Hand& without,
                            const Hand& with) {
        std::string name = GetEnumName(card.Type) + suffix;
        if (!candidates.empty() && !candidates.contains(name)) return;
        try {
            if (comparison.AreEqual(without, with)) ineffective[name] = " has no effect";
        } catch (const ScriptError& error) {
            ineffective[name] = ": " + error.Message;
        }
    };
    for (auto& card : *BattleRules::GetCurrent().Abilities) {
        if (!CanLearn(card) || !AbilityRequirements::IsUsefulForHero(card, *Player::S())) continue;
        int levels = GetLevelCount(card);
        expectEffect(card, "", {}, {&card, levels});
        if (card.Evolution.empty()) continue;
        Branches usefulBranches = AbilityRequirements::GetUsefulBranchIndices(card, *Player::S());
        int takenCount = Player::S()->Picks.GetLevelEvolution(card.Index);
        if (int(usefulBranches.size()) + takenCount < int(card.Evolution.size()))
            ineffective[GetEnumName(card.Type)] = " has more evolution levels than useful evolutions";
        for (int branch : usefulBranches) {
            expectEffect(card, fmt::format(", branch {}", branch), {&card, levels}, {&card, levels, {branch}});
            // The ultimate of a hero's or weapon's ability may already include the effect of the evolution.
            if (card.Style != AbilityStyle::Attack || card.Index >= Constant::HeroAbilityMin) continue;
            expectEffect(card, fmt::format(", branch {} with the ultimate", branch), {&card, levels, {Ultimate}},
                         {&card, levels, {branch, Ultimate}});
        }
    }
    return ineffective;
}

// Cards that the game does not offer on purpose, although they would have an effect.
const std::set<AbilityType> IntentionallyWithheld = {
    AbilityType::IncreaseNumberKnifeOut,  // in the campaign, giants lose their blades again
    AbilityType::IncreaseNumberKnifeIn,
    AbilityType::Giantization,  // heroes with blades lose them when the transformation ends
    AbilityType::Heal,
    AbilityType::Growth,           // without blades, a larger hero is only easier to hit
    AbilityType::MaxEnergyBullet,  // with a single enemy, a piercing shot can only hit a crate behind the enemy
    AbilityType::Provision,        // only adds a crate, whose ice does not stop enemies
};

// Returns the cards and evolutions that the game does not offer although they would have an effect.
std::string FindWronglyWithheldCards() {
    constexpr int seconds = 20;  // duration of each battle
    Comparison comparison(seconds);
    std::string errors;
    auto expectNoEffect = [&](const AbilityEntity& card, const std::string& suffix, const Hand& without,
                              const Hand& with) {
        if (IntentionallyWithheld.contains(card.Type) || comparison.AreEqual(without, with)) return;
        errors += "\n  " + GetEnumName(card.Type) + suffix + " is withheld although it has an effect";
    };
    for (auto& card : *BattleRules::GetCurrent().Abilities) {
        if (!CanLearn(card)) continue;
        int levels = GetLevelCount(card);
        if (!AbilityRequirements::IsUsefulForHero(card, *Player::S())) {
            expectNoEffect(card, "", {}, {&card, levels});
            continue;
        }
        Branches usefulBranches = AbilityRequirements::GetUsefulBranchIndices(card, *Player::S());
        for (int branch = 0; branch < int(card.BranchNeeds.size()); branch++)
            if (std::ranges::count(usefulBranches, branch) == 0)
                expectNoEffect(card, fmt::format(", branch {}", branch), {&card, levels}, {&card, levels, {branch}});
    }
    return errors;
}

// Checks all cards. Cards without an effect are checked again at later moments of the battle.
void PlayEveryCard(ScriptWords& words) {
    constexpr int attempts = 4;
    constexpr double interval = 10;  // seconds until the next check
    if (!Player::S()) throw ScriptError{"there is no battle"};
    int seconds = int(words.ReadNumber());
    auto ineffective = FindIneffectiveCards(seconds, {});
    for (int attempt = 1; attempt < attempts && !ineffective.empty(); attempt++) {
        Hold immunity = Player::S()->Protect();
        Script::SimulateGame(interval);
        immunity.Release();
        ineffective = FindIneffectiveCards(seconds, ineffective);
    }
    std::string errors = FindWronglyWithheldCards();
    for (auto& [name, error] : ineffective) errors += "\n  " + name + error;
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyCard("every card SECONDS",
                              "checks that each card offered here and each of its evolutions has an effect within this "
                              "time, and that the withheld ones have none",
                              PlayEveryCard);
}  // namespace
