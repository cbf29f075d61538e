// Generates opponents for duels, with a random hero, pet and gear. Only the main weapon has an effect in the duel. The
// player sees the other pieces before the duel.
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
// Returns a random number from the range, excluding its upper end.
int RollNumber(IntRange range) { return Random(range.Min, range.Max - 1); }

// Ranges for the difference between the opponent's and the player's values, as fractions of the player's values. X is
// the smallest difference and Y the largest.
struct StrengthDifferences {
    Vec Health, Damage, Power;
};

StrengthDifferences GetDifferencesForPlacementDuel() {
    const GameConfig& config = Tuning();
    return {.Health = config.Tournament_FindOpponentNoRankCaseHpMul,
            .Damage = config.Tournament_FindOpponentNoRankCaseDamageMul,
            .Power = config.Tournament_FindOpponentNoRankCasePowerMul};
}

StrengthDifferences GetDifferencesForOverpoweredPlayer() {
    const GameConfig& config = Tuning();
    return {.Health = config.Tournament_FindOpponentOverCaseHpMul,
            .Damage = config.Tournament_FindOpponentOverCaseDamageMul,
            .Power = config.Tournament_FindOpponentOverCasePowerMul};
}

int RollSimilarValue(double playerValue, Vec differenceRange) {
    const float factor = 1 + Random(differenceRange);
    return int(std::nearbyint(factor * playerValue));
}

void AdjustStrengthToPlayer(HeroPvpData& opponent) {
    const BotStats equalStats = GetBotStatsMatchingPlayer(opponent.IdHero);
    const double playerPower = double(Save::Hero.Power);
    const bool isPlacementDuel = Save::Tournament.IsNoRank();
    const StrengthDifferences differences =
        isPlacementDuel ? GetDifferencesForPlacementDuel() : GetDifferencesForOverpoweredPlayer();
    opponent.Hp = RollSimilarValue(equalStats.Hp, differences.Health);
    opponent.Damage = RollSimilarValue(equalStats.Damage, differences.Damage);
    opponent.PowerRange = RollSimilarValue(playerPower, differences.Power);
}

EquipmentSave PickRandomEquipment(EquipmentType slot, const TournamentOpponentEntity& row) {
    EquipmentSave equipment;
    equipment.Index = Random(Base::GetEquipmentForSlot(slot))->Id;
    equipment.Rarity = RarityEquipment(row.EquipmentRarityRate.PickRandomIndex());
    const int levelCount = int(Base::Rarity[equipment.Rarity].Upgrade.size());
    const int levelNumber = RollNumber(row.EquipmentLevelRange);  // the table counts levels from 1
    equipment.Level = std::clamp(levelNumber, 1, std::max(1, levelCount)) - 1;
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
    hero.IdHero = PickHero(row.HeroChance);
    hero.Hp = RollNumber(row.HpRange);
    hero.Damage = RollNumber(row.DmgRange);
    hero.PowerRange = RollNumber(row.PowerRange);
    if (isAsStrongAsPlayer) AdjustStrengthToPlayer(hero);  // replaces the last three values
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
