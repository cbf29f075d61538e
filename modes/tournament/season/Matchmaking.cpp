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
using MathExtension::RandomInRange;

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
int DrawFromRange(IntRange range) { return Random(range.Min, range.Max - 1); }

// The smallest and the largest difference between the opponent and the player, as fractions of the player's values.
struct StrengthDifferences {
    Vec Health, Damage, Power;
};

StrengthDifferences GetStrengthDifferences() {
    const GameConfig& config = Tuning();
    const bool isPlacementDuel = Save::Tournament.IsNoRank();
    if (isPlacementDuel)
        return {.Health = config.Tournament_FindOpponentNoRankCaseHpMul,
                .Damage = config.Tournament_FindOpponentNoRankCaseDamageMul,
                .Power = config.Tournament_FindOpponentNoRankCasePowerMul};
    return {.Health = config.Tournament_FindOpponentOverCaseHpMul,
            .Damage = config.Tournament_FindOpponentOverCaseDamageMul,
            .Power = config.Tournament_FindOpponentOverCasePowerMul};
}

int DrawSimilarValue(double playerValue, Vec differenceRange) {
    const float factor = 1 + Random(differenceRange);
    return int(std::nearbyint(factor * playerValue));
}

void ReplaceStrengthWithPlayerStrength(HeroPvpData& opponent) {
    const BotStats equalStats = GetBotStatsMatchingPlayer(opponent.IdHero);
    const double playerPower = double(Save::Hero.Power);
    const StrengthDifferences differences = GetStrengthDifferences();
    opponent.Hp = DrawSimilarValue(equalStats.Hp, differences.Health);
    opponent.Damage = DrawSimilarValue(equalStats.Damage, differences.Damage);
    opponent.PowerRange = DrawSimilarValue(playerPower, differences.Power);
}

EquipmentSave DrawEquipment(EquipmentType slot, const TournamentOpponentEntity& row) {
    EquipmentSave equipment;
    equipment.Index = Random(Base::GetEquipmentForSlot(slot))->Id;
    equipment.Rarity = RarityEquipment(row.EquipmentRarityRate.PickRandomIndex());
    const int levelCount = int(Base::Rarity[equipment.Rarity].Upgrade.size());
    const int drawnLevel = DrawFromRange(row.EquipmentLevelRange);  // the table counts levels from 1
    equipment.Level = std::clamp(drawnLevel, 1, std::max(1, levelCount)) - 1;
    return equipment;
}

template <class Table>
int DrawId(const Table& table) {
    const int rowIndex = Random(0, table.size() - 1);
    return std::next(table.begin(), rowIndex)->Id;
}

int DrawHero(float defaultHeroChance) {
    constexpr int defaultHeroId = 0;
    const bool isDefaultHero = RandomInRange(defaultHeroChance);
    return isDefaultHero ? defaultHeroId : DrawId(Base::Hero);
}

int DrawPet(float petChance) {
    constexpr int noPet = -1;
    const bool hasPet = RandomInRange(petChance);
    return hasPet ? DrawId(Base::Pet) : noPet;
}

HeroPvpData DrawFighter(const TournamentOpponentEntity& row, bool isAsStrongAsPlayer) {
    HeroPvpData fighter;
    fighter.IdHero = DrawHero(row.HeroChance);
    fighter.Hp = DrawFromRange(row.HpRange);
    fighter.Damage = DrawFromRange(row.DmgRange);
    fighter.PowerRange = DrawFromRange(row.PowerRange);
    if (isAsStrongAsPlayer) ReplaceStrengthWithPlayerStrength(fighter);
    fighter.Name = Base::GetRandomBotName();
    fighter.IdPet = DrawPet(row.PetChance);
    return fighter;
}

// Reports a duel in which the player is much stronger than the opponent.
void ReportUnequalDuel(float playerPower, const HeroPvpData& opponent) {
    constexpr float minPowerFactor = 3;
    const bool isUnequal = playerPower >= minPowerFactor * float(opponent.PowerRange);
    if (isUnequal) FirebaseManager::OnOverPowerTournament();
}

// Whether the opponent's strength depends on the player's power instead of the player's rank.
bool ShouldMatchPower(RankStarPair rankByPower) {
    const TournamentSave& tournament = Save::Tournament;
    if (tournament.IsNoRank()) return true;
    const bool isTooStrongForRank = tournament.GetRankAndStar() < rankByPower;
    return isTooStrongForRank && RandomInRange(Tuning().Tournament_FindOpponentOverPowerRate);
}
}  // namespace

std::optional<Matchmaking::Opponent> Matchmaking::FindRandomOpponent() {
    const float playerPower = PlayerStat().Power();
    const RankStarPair rankByPower = Base::FindRankByPower(playerPower);
    const bool matchesPower = ShouldMatchPower(rankByPower);
    const RankStarPair opponentRank = matchesPower ? rankByPower : Save::Tournament.GetRankAndStar();
    const TournamentOpponentEntity* row = FindNearestRow(opponentRank);
    if (!row) return std::nullopt;

    Opponent opponent{.Hero = DrawFighter(*row, matchesPower)};
    for (EquipmentType slot : Slots) opponent.Gear.push_back(DrawEquipment(slot, *row));
    constexpr size_t mainWeaponSlot = 0;
    static_assert(Slots[mainWeaponSlot] == EquipmentType::MainWeapon);
    opponent.Hero.MainWeaponId = opponent.Gear[mainWeaponSlot].Index;
    ReportUnequalDuel(playerPower, opponent.Hero);
    return opponent;
}
