// Generates opponents for duels, with a random hero, pet and gear. Of the gear, only the main weapon has an effect in
// the duel, but the player sees all pieces before. An opponent's strength is either typical for a rank of the table, or
// close to the strength of the player.
#include "modes/tournament/season/GenerateOpponent.h"

#include "content/arena/Bot.h"
#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "content/progression/Rarity.h"
#include "framework/Draws.h"
#include "modes/shared/BotStrength.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"

using MathExtension::Random;
using MathExtension::RollChance;

namespace {
// The tables give the first number that is too large.
int RollNumberBelowMax(IntRange range) { return Random(range.Min, range.Max - 1); }

struct Strength {
    int Hp, Damage, Power;
};

Strength RollStrengthForRank(const TournamentOpponentEntity& row) {
    return {.Hp = RollNumberBelowMax(row.HpRange),
            .Damage = RollNumberBelowMax(row.DmgRange),
            .Power = RollNumberBelowMax(row.PowerRange)};
}

// The possible difference between a value of an opponent and that of the player, as a fraction of the player's value.
struct Difference {
    Difference(Vec minAndMax) : Min(minAndMax.X), Max(minAndMax.Y) {}  // settings store ranges in this form
    float Min, Max;
};

struct DifferencesToPlayer {
    Difference Hp, Damage, Power;
};

// Two kinds of players get an opponent who is about as strong as they are, and each has its own settings: players
// without a rank, and players who are too strong for their rank ("over" in the settings).
DifferencesToPlayer GetDifferencesToPlayer() {
    const GameConfig& config = Tuning();
    if (!Save::Tournament.HasRank())
        return {.Hp = config.Tournament_FindOpponentNoRankCaseHpMul,
                .Damage = config.Tournament_FindOpponentNoRankCaseDamageMul,
                .Power = config.Tournament_FindOpponentNoRankCasePowerMul};
    return {.Hp = config.Tournament_FindOpponentOverCaseHpMul,
            .Damage = config.Tournament_FindOpponentOverCaseDamageMul,
            .Power = config.Tournament_FindOpponentOverCasePowerMul};
}

int RollSimilarValue(double playerValue, const Difference& difference) {
    const float factor = 1 + Random(difference.Min, difference.Max);
    return int(std::nearbyint(factor * playerValue));
}

Strength RollStrengthNearPlayer(int opponentHeroId) {
    const DifferencesToPlayer differences = GetDifferencesToPlayer();
    const BotStats equalStats = GetBotStatsMatchingPlayer(opponentHeroId);
    return {.Hp = RollSimilarValue(equalStats.Hp, differences.Hp),
            .Damage = RollSimilarValue(equalStats.Damage, differences.Damage),
            .Power = RollSimilarValue(double(Save::Hero.Power), differences.Power)};
}

EquipmentSave PickRandomEquipment(EquipmentType slot, const TournamentOpponentEntity& row) {
    EquipmentSave equipment;
    equipment.Index = Random(Base::GetEquipmentForSlot(slot))->Id;  // the ID of the table row
    equipment.Rarity = RarityEquipment(row.EquipmentRarityRate.PickRandomIndex());
    const int levelCount = int(Base::Rarity[equipment.Rarity].Upgrade.size());
    const int level = RollNumberBelowMax(row.EquipmentLevelRange) - 1;  // the table counts levels from 1
    const int maxLevel = std::max(levelCount - 1, 0);
    equipment.Level = std::clamp(level, 0, maxLevel);
    return equipment;
}

template <class Table>
int PickRandomId(const Table& table) {
    const int rowIndex = Random(0, table.size() - 1);
    return std::next(table.begin(), rowIndex)->Id;
}

int PickHero(float starterHeroChance) {
    constexpr int starterHero = 0;
    const bool isStarterHero = RollChance(starterHeroChance);
    return isStarterHero ? starterHero : PickRandomId(Base::Hero);
}

int PickPet(float petChance) {
    const bool hasPet = RollChance(petChance);
    return hasPet ? PickRandomId(Base::Pet) : HeroSave::NoPet;
}

HeroPvpData GenerateHero(const TournamentOpponentEntity& row, bool isAsStrongAsPlayer) {
    HeroPvpData hero;
    hero.IdHero = PickHero(/*starterHeroChance=*/row.HeroChance);
    Strength strength = RollStrengthForRank(row);  // always rolled, so that a random seed keeps its opponents
    if (isAsStrongAsPlayer) strength = RollStrengthNearPlayer(hero.IdHero);
    hero.Hp = strength.Hp;
    hero.Damage = strength.Damage;
    hero.PowerRange = strength.Power;
    hero.Name = Base::GetRandomBotName();
    hero.IdPet = PickPet(row.PetChance);
    return hero;
}
}  // namespace

Matchmaking::Opponent GenerateOpponent(const TournamentOpponentEntity& row, bool isAsStrongAsPlayer) {
    Matchmaking::Opponent opponent{.Hero = GenerateHero(row, isAsStrongAsPlayer)};
    for (EquipmentType slot : Matchmaking::Slots) {
        const EquipmentSave piece = PickRandomEquipment(slot, row);
        opponent.Gear.push_back(piece);
        if (slot == EquipmentType::MainWeapon) opponent.Hero.MainWeaponId = piece.Index;
    }
    return opponent;
}
