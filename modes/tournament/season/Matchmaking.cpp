// Creates a random opponent for a duel. Usually, the table row for the player's rank decides how strong the opponent
// is. If the player has no rank yet or is too strong for it, the opponent's strength depends on that of the player.
#include "modes/tournament/season/Matchmaking.h"

#include "content/arena/Bot.h"
#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "content/progression/Rarity.h"
#include "framework/Draws.h"
#include "modes/shared/BotStrength.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"
#include "save/player/PlayerStat.h"
#include "services/analytics/FirebaseManager.h"

using MathExtension::Random;
using MathExtension::RollChance;

namespace {
// Returns the row with the nearest rank and star, because the table does not contain all of them. Returns nullptr if
// the table is empty.
const TournamentOpponentEntity* FindNearestRow(RankStarPair wantedRank) {
    auto getDistance = [&wantedRank](const TournamentOpponentEntity& row) {
        return std::pair{std::abs(row.RankId - wantedRank.Rank), std::abs(row.StarId - wantedRank.Star)};
    };
    const TournamentOpponentEntity* nearestRow = nullptr;
    for (const auto& rowsOfRank : Base::TournamentOpponent)
        for (const TournamentOpponentEntity& row : rowsOfRank)
            if (!nearestRow || getDistance(row) < getDistance(*nearestRow)) nearestRow = &row;
    return nearestRow;
}

// Returns a random number from the range, excluding its upper end.
int RollNumber(IntRange range) { return Random(range.Min, range.Max - 1); }

// Ranges for the difference between the opponent's and the player's values, as fractions of the player's values. In
// each range, X is the smallest difference and Y the largest.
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
    if (isAsStrongAsPlayer) AdjustStrengthToPlayer(hero);
    hero.Name = Base::GetRandomBotName();
    hero.IdPet = PickPet(row.PetChance);
    return hero;
}

Matchmaking::Opponent GenerateOpponent(const TournamentOpponentEntity& row, bool isAsStrongAsPlayer) {
    Matchmaking::Opponent opponent{.Hero = GenerateHero(row, isAsStrongAsPlayer)};
    for (EquipmentType slot : Matchmaking::Slots) {
        const EquipmentSave piece = PickRandomEquipment(slot, row);
        opponent.Gear.push_back(piece);
        if (slot == EquipmentType::MainWeapon) opponent.Hero.MainWeaponId = piece.Index;
    }
    return opponent;
}

// Whether the opponent's strength depends on the player's power instead of the player's rank.
bool ShouldChooseOpponentByPower(RankStarPair rankByPower) {
    const TournamentSave& tournament = Save::Tournament;
    if (tournament.IsNoRank()) return true;
    const bool isTooStrongForRank = tournament.GetRankAndStar() < rankByPower;
    return isTooStrongForRank && RollChance(Tuning().Tournament_FindOpponentOverPowerRate);
}
}  // namespace

std::optional<Matchmaking::Opponent> Matchmaking::FindRandomOpponent() {
    const float playerPower = PlayerStat().Power();
    const RankStarPair rankByPower = Base::FindRankByPower(playerPower);
    const bool isAsStrongAsPlayer = ShouldChooseOpponentByPower(rankByPower);
    const RankStarPair opponentRank = isAsStrongAsPlayer ? rankByPower : Save::Tournament.GetRankAndStar();
    const TournamentOpponentEntity* row = FindNearestRow(opponentRank);
    return row ? std::optional(GenerateOpponent(*row, isAsStrongAsPlayer)) : std::nullopt;
}

void Matchmaking::ReportIfMatchIsUnfair(const HeroPvpData& opponent) {
    constexpr float minPowerFactor = 3;
    const bool isUnequal = PlayerStat().Power() >= minPowerFactor * float(opponent.PowerRange);
    if (isUnequal) FirebaseManager::OnOverPowerTournament();
}
