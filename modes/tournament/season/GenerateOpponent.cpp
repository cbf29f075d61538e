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

struct Strength {
    int Hp, Damage, Power;
};

Strength RollStrengthForRank(const TournamentOpponentEntity& row) {
    return {.Hp = RollNumber(row.HpRange), .Damage = RollNumber(row.DmgRange), .Power = RollNumber(row.PowerRange)};
}

// Returns a random number near the player's value. The difference is a fraction of this value, between X and Y.
int RollSimilarValue(double playerValue, Vec differenceRange) {
    const float factor = 1 + Random(differenceRange);
    return int(std::nearbyint(factor * playerValue));
}

// Two kinds of players get an opponent who is about as strong as they are, and each has its own settings: players
// without a rank, and players who are too strong for their rank ("over" in the settings).
Strength RollStrengthNearPlayer(int opponentHeroId) {
    const GameConfig& config = Tuning();
    const BotStats equalStats = GetBotStatsMatchingPlayer(opponentHeroId);
    const double playerPower = double(Save::Hero.Power);
    if (Save::Tournament.IsNoRank())
        return {.Hp = RollSimilarValue(equalStats.Hp, config.Tournament_FindOpponentNoRankCaseHpMul),
                .Damage = RollSimilarValue(equalStats.Damage, config.Tournament_FindOpponentNoRankCaseDamageMul),
                .Power = RollSimilarValue(playerPower, config.Tournament_FindOpponentNoRankCasePowerMul)};
    return {.Hp = RollSimilarValue(equalStats.Hp, config.Tournament_FindOpponentOverCaseHpMul),
            .Damage = RollSimilarValue(equalStats.Damage, config.Tournament_FindOpponentOverCaseDamageMul),
            .Power = RollSimilarValue(playerPower, config.Tournament_FindOpponentOverCasePowerMul)};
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
    hero.IdHero = PickHero(/*starterHeroChance=*/row.HeroChance);
    const Strength usualStrength = RollStrengthForRank(row);
    const Strength strength = isAsStrongAsPlayer ? RollStrengthNearPlayer(hero.IdHero) : usualStrength;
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
