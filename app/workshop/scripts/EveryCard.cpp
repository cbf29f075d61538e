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
#include "save/Search.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
using EvolutionIndices = std::vector<int>;

// Returns all values of a battle that a player could notice: experience, loot, and the health and positions of all
// fighters.
std::vector<double> GetNoticeableState() {
    std::vector<double> state{double(GetPlayer()->Progress)};
    for (auto& [type, amount] : Live::Zone.Currency) state.push_back(double(amount));
    for (const Human* fighter : World::GetScene().FindComponentsInChildren<Human>()) {
        const Point position = fighter->Position();
        state.insert(state.end(), {fighter->Hp, position.X, position.Y});
    }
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

// The card that the hero knows in a test battle, with its level and evolutions.
struct LearntCard {
    const AbilityEntity* Card = nullptr;  // nullptr = the hero knows no card
    int Levels = 0;
    EvolutionIndices Evolutions;
    auto operator<=>(const LearntCard&) const = default;
};

// A test that compares battles without and with a card or evolution, to find out whether it has an effect.
struct CardTest {
    std::string Name;  // name of the card or evolution in error messages
    AbilityType Type;
    LearntCard Without, With;
};

// Returns the number of the card's levels, without evolutions.
int GetLevelCount(const AbilityEntity& card) { return card.Max - int(card.Evolution.size()); }

CardTest MakeCardTest(const AbilityEntity& card) {
    return {.Name = GetEnumName(card.Type),
            .Type = card.Type,
            .Without = {},
            .With = {.Card = &card, .Levels = GetLevelCount(card)}};
}

CardTest MakeEvolutionTest(const AbilityEntity& card, int evolution) {
    const int levels = GetLevelCount(card);
    return {.Name = fmt::format("{}, branch {}", GetEnumName(card.Type), evolution),
            .Type = card.Type,
            .Without = {.Card = &card, .Levels = levels},
            .With = {.Card = &card, .Levels = levels, .Evolutions = {evolution}}};
}

CardTest MakeEvolutionTestWithUltimate(const AbilityEntity& card, int evolution) {
    const int levels = GetLevelCount(card);
    return {.Name = fmt::format("{}, branch {} with the ultimate", GetEnumName(card.Type), evolution),
            .Type = card.Type,
            .Without = {.Card = &card, .Levels = levels, .Evolutions = {Ultimate}},
            .With = {.Card = &card, .Levels = levels, .Evolutions = {evolution, Ultimate}}};
}

// Gives the hero enough health for the whole test battle.
void PrepareHero(Player& player, float damageFactor) {
    constexpr float healthFactor = 30;
    DisableLevelUps(player);
    player.MaxHp *= healthFactor;
    player.SetHp(player.MaxHp / 2);
    player.Dmg.Base *= damageFactor;
}

void ActivateCard(const LearntCard& learntCard, Player& player) {
    if (learntCard.Card) {
        const int abilityIndex = learntCard.Card->Index;
        player.LearntAbilities.Ability[abilityIndex] += learntCard.Levels;
        for (int evolution : learntCard.Evolutions) player.LearntAbilities.AcceptEvolution(abilityIndex, evolution);
    }
    // Adds another ability, because some cards only improve other abilities.
    player.LearntAbilities.AcceptAbility(int(AbilityType::Bomb));
    player.GetComponent<ApplyAbility>()->ApplyLearntAbilities();
}

// Returns the position of the nearest enemy, or nullopt if there is none.
std::optional<Point> FindNearestEnemy(const Player& player) {
    constexpr float maxDistance = 100;
    const Shape area = Shape::MakeCircle(player.Position(), maxDistance);
    std::vector<Point> positions;
    for (const Collider* enemy : FindHostileFighters(area, &player))
        positions.push_back(enemy->Owner().WorldPosition());
    if (positions.empty()) return std::nullopt;
    return std::ranges::min(positions, {}, [&](Point position) { return Distance(position, player.Position()); });
}

// Some cards have an effect only while the hero walks, others only while the hero stands. So the hero alternates
// between both.
bool ShouldStandStill(int elapsedSeconds) {
    constexpr int walkingSeconds = 4, period = 8;
    return elapsedSeconds % period >= walkingSeconds;
}

// Returns the direction in which the hero walks: towards an enemy that is farther away than `preferredDistance`, and
// around a closer one.
Vec GetWalkDirection(int elapsedSeconds, float preferredDistance) {
    constexpr float circlingAngle = 90, retreatingAngle = 120;  // degrees between the enemy and the hero's direction
    const Player& player = *GetPlayer();
    const std::optional<Point> enemyPosition = FindNearestEnemy(player);
    if (!enemyPosition || ShouldStandStill(elapsedSeconds)) return {};

    const Vec offset = *enemyPosition - player.Position();
    const Vec directionToEnemy = Direction(offset);
    const bool isTooFarAway = offset.Length() > preferredDistance;
    if (isTooFarAway) return directionToEnemy;
    const bool isRetreating = elapsedSeconds % 2 == 0;  // alternates with walking around the enemy
    return directionToEnemy.Rotated(isRetreating ? retreatingAngle : circlingAngle);
}

void FightForSecond(int elapsedSeconds, float preferredDistance) {
    constexpr int decisionsPerSecond = 10;
    for (int i = 0; i < decisionsPerSecond; i++) {
        Script::MoveJoystick(GetWalkDirection(elapsedSeconds, preferredDistance));
        Script::SimulateGame(1. / decisionsPerSecond);
    }
}

// Plays test battles to find out whether cards have an effect.
class EffectTester {
public:
    explicit EffectTester(int battleSeconds) : duration(battleSeconds) {}

    // Whether the card changes any of the test battles.
    bool HasEffect(const CardTest& test) {
        return std::ranges::any_of(battles, [&](const BattleSettings& settings) {
            const std::string& logWithout = GetBattleLog(test.Without, settings);
            const std::string logWith = PlayUntilDifferent(logWithout, test.With, settings);
            return logWith != logWithout;
        });
    }

private:
    // Returns the log of a whole battle. Plays the battle only at the first call.
    const std::string& GetBattleLog(const LearntCard& learntCard, const BattleSettings& settings) {
        auto continueAlways = [](const std::string&) { return true; };
        std::string& battleLog = battleLogs[{learntCard, settings.Seed}];
        if (battleLog.empty()) battleLog = PlayBattle(learntCard, settings, continueAlways);
        return battleLog;
    }

    // Stops the battle as soon as its log differs from `expectedLog`. Returns the log up to this second.
    std::string PlayUntilDifferent(const std::string& expectedLog, const LearntCard& learntCard,
                                   const BattleSettings& settings) const {
        auto isEqualSoFar = [&](const std::string& battleLog) { return expectedLog.starts_with(battleLog); };
        return PlayBattle(learntCard, settings, isEqualSoFar);
    }

    // Plays a battle in a forked process. Returns its log, with one line for each second. `shouldContinue` receives the
    // log before each second, and can end the battle.
    std::string PlayBattle(const LearntCard& learntCard, const BattleSettings& settings,
                           const std::function<bool(const std::string& battleLog)>& shouldContinue) const {
        return Script::RunInFork([&] {
            PrepareHero(*GetPlayer(), settings.DamageFactor);
            ActivateCard(learntCard, *GetPlayer());
            SeedRandomGenerators(settings.Seed);
            std::string battleLog;
            for (int second = 0; second < duration && shouldContinue(battleLog); second++) {
                FightForSecond(second, settings.DistanceToEnemy);
                battleLog += fmt::format("{}\n", fmt::join(GetNoticeableState(), " "));
            }
            return battleLog;
        });
    }

    const int duration;                                            // of each battle, in seconds
    std::map<std::pair<LearntCard, int>, std::string> battleLogs;  // by learned card and random seed
};

// Returns false if the card belongs to another hero or another weapon, is still locked, or has only an instant effect.
bool CanLearn(const AbilityEntity& card) {
    const bool isOwn =
        card.Index < Constant::HeroAbilityMin || GetPlayer()->LearntAbilities.GetLevelAbility(card.Index) > 0;
    return isOwn && !card.HasOnlyInstantEffect() && Save::User.CheckUnlockZoneAbility(card.Unlock);
}
bool IsOffered(const AbilityEntity& card) { return AbilityRequirements::IsUsefulForHero(card, *GetPlayer()); }
EvolutionIndices GetOfferedEvolutions(const AbilityEntity& card) {
    return AbilityRequirements::GetLearnableBranchIndices(card, *GetPlayer());
}

// Whether the card has an ultimate to which each evolution adds a further effect. The ultimates of hero and weapon
// abilities may already include the effects of all evolutions. The ultimate of the fireflies has a fixed size and
// speed.
bool HasIndependentUltimate(const AbilityEntity& card) {
    const bool isHeroOrWeaponAbility = card.Index >= Constant::HeroAbilityMin;
    return card.Style == AbilityStyle::Attack && !isHeroOrWeaponAbility && card.Type != AbilityType::Wisp;
}

void AddTestsOfOfferedEvolutions(const AbilityEntity& card, std::vector<CardTest>& tests) {
    if (card.Evolution.empty()) return;
    for (int evolution : GetOfferedEvolutions(card)) {
        tests.push_back(MakeEvolutionTest(card, evolution));
        if (HasIndependentUltimate(card)) tests.push_back(MakeEvolutionTestWithUltimate(card, evolution));
    }
}

// Returns tests for all cards and evolutions that the game offers in this battle.
std::vector<CardTest> GetTestsOfOfferedCards() {
    std::vector<CardTest> tests;
    for (const AbilityEntity& card : *BattleRules::GetCurrent().Abilities) {
        if (!CanLearn(card) || !IsOffered(card)) continue;
        tests.push_back(MakeCardTest(card));
        AddTestsOfOfferedEvolutions(card, tests);
    }
    return tests;
}

void AddTestsOfWithheldEvolutions(const AbilityEntity& card, std::vector<CardTest>& tests) {
    const EvolutionIndices offeredEvolutions = GetOfferedEvolutions(card);
    const int evolutionCount = int(card.BranchNeeds.size());
    for (int evolution = 0; evolution < evolutionCount; evolution++)
        if (!Contains(offeredEvolutions, evolution)) tests.push_back(MakeEvolutionTest(card, evolution));
}

// Returns tests for all cards and evolutions that the hero could learn, but that the game withholds in this battle.
std::vector<CardTest> GetTestsOfWithheldCards() {
    std::vector<CardTest> tests;
    for (const AbilityEntity& card : *BattleRules::GetCurrent().Abilities) {
        if (!CanLearn(card)) continue;
        if (IsOffered(card)) AddTestsOfWithheldEvolutions(card, tests);
        else tests.push_back(MakeCardTest(card));
    }
    return tests;
}

using ErrorsByCard = std::map<std::string, std::string>;

// Whether the card has fewer useful evolutions than the player can choose in a run. For example, the player can choose
// two evolutions, but only one of them has an effect.
bool HasTooFewUsefulEvolutions(const AbilityEntity& card) {
    const int learntEvolutionCount = GetPlayer()->LearntAbilities.GetLevelEvolution(card.Index);
    const int offeredEvolutionCount = int(GetOfferedEvolutions(card).size());
    const int choiceCount = int(card.Evolution.size());
    return learntEvolutionCount + offeredEvolutionCount < choiceCount;
}

ErrorsByCard FindCardsWithTooFewEvolutions() {
    ErrorsByCard errors;
    for (const AbilityEntity& card : *BattleRules::GetCurrent().Abilities) {
        const std::string name = GetEnumName(card.Type);
        if (CanLearn(card) && IsOffered(card) && HasTooFewUsefulEvolutions(card))
            errors[name] = name + " has more evolution levels than useful evolutions";
    }
    return errors;
}

// Returns an error for each tested card that has no effect within `battleSeconds`.
ErrorsByCard FindCardsWithoutEffect(const std::vector<CardTest>& tests, int battleSeconds) {
    EffectTester tester(battleSeconds);
    ErrorsByCard errors;
    for (const CardTest& test : tests) {
        try {
            if (!tester.HasEffect(test)) errors[test.Name] = test.Name + " has no effect";
        } catch (const ScriptError& error) {
            errors[test.Name] = test.Name + ": " + error.Message;
        }
    }
    return errors;
}

ErrorsByCard CheckOfferedCards(const std::vector<CardTest>& tests, int battleSeconds) {
    ErrorsByCard errors = FindCardsWithTooFewEvolutions();
    errors.merge(FindCardsWithoutEffect(tests, battleSeconds));
    return errors;
}

// Continues the battle without danger for the hero.
void AdvanceBattle() {
    constexpr double duration = 10;  // seconds
    const ScopedHold immunity = GetPlayer()->MakeInvulnerable();
    Script::SimulateGame(duration);
}

// Returns the tests of all cards that have failed before and that the game still offers.
std::vector<CardTest> GetFailedTestsOfOfferedCards(const ErrorsByCard& previousErrors) {
    std::vector<CardTest> tests = GetTestsOfOfferedCards();
    std::erase_if(tests, [&](const CardTest& test) { return !previousErrors.contains(test.Name); });
    return tests;
}

// Checks all offered cards. Cards without an effect are checked again at later moments of the battle.
ErrorsByCard CheckOfferedCardsWithRetries(int battleSeconds) {
    constexpr int maxRetries = 3;
    ErrorsByCard errors = CheckOfferedCards(GetTestsOfOfferedCards(), battleSeconds);
    for (int retry = 0; retry < maxRetries && !errors.empty(); retry++) {
        AdvanceBattle();
        errors = CheckOfferedCards(GetFailedTestsOfOfferedCards(errors), battleSeconds);
    }
    return errors;
}

// Cards that the game intentionally withholds, although they would have an effect.
const std::set<AbilityType> IntentionallyWithheld = {
    AbilityType::IncreaseNumberKnifeOut,  // in the campaign, giants lose their blades again
    AbilityType::IncreaseNumberKnifeIn,
    AbilityType::Giantization,  // heroes with blades lose them when the transformation ends
    AbilityType::Heal,
    AbilityType::Growth,           // without blades, a larger hero is only easier to hit
    AbilityType::MaxEnergyBullet,  // with a single enemy, a piercing shot can only hit a crate behind the enemy
    AbilityType::Provision,        // only adds a crate, whose ice does not stop enemies
};

// Returns an error for each withheld card that would have an effect.
std::string CheckWithheldCards() {
    constexpr int battleSeconds = 20;
    EffectTester tester(battleSeconds);
    std::string errors;
    for (const CardTest& test : GetTestsOfWithheldCards()) {
        const bool isIntended = IntentionallyWithheld.contains(test.Type);
        if (!isIntended && tester.HasEffect(test))
            errors += "\n  " + test.Name + " is withheld although it has an effect";
    }
    return errors;
}

void CheckEveryCard(ScriptWords& words) {
    if (!GetPlayer()) throw ScriptError{"there is no battle"};
    const int battleSeconds = int(words.ReadNextNumber());
    const ErrorsByCard offeredCardErrors = CheckOfferedCardsWithRetries(battleSeconds);
    std::string errors = CheckWithheldCards();
    for (auto& [name, error] : offeredCardErrors) errors += "\n  " + error;
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyCard("every card SECONDS",
                              "checks that each card offered here and each of its evolutions has an effect within this "
                              "time, and that the withheld ones have none",
                              CheckEveryCard);
}  // namespace
