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

// Returns a random value near the player's value. `deviationRange` contains the smallest and the largest deviation as
// fractions of the player's value.
int DrawNear(double playerValue, Vec deviationRange) {
    const float factor = 1 + Random(deviationRange);
    return int(std::nearbyint(factor * playerValue));
}

void MatchPlayerStrength(HeroPvpData& opponent) {
    const GameConfig& config = Tuning();
    const BotStats playerStrength = GetBotStatsMatchingPlayer(opponent.IdHero);
    const double playerPower = double(Save::Hero.Power);
    if (Save::Tournament.IsNoRank()) {
        opponent.Hp = DrawNear(playerStrength.Hp, config.Tournament_FindOpponentNoRankCaseHpMul);
        opponent.Damage = DrawNear(playerStrength.Damage, config.Tournament_FindOpponentNoRankCaseDamageMul);
        opponent.PowerRange = DrawNear(playerPower, config.Tournament_FindOpponentNoRankCasePowerMul);
    } else {
        opponent.Hp = DrawNear(playerStrength.Hp, config.Tournament_FindOpponentOverCaseHpMul);
        opponent.Damage = DrawNear(playerStrength.Damage, config.Tournament_FindOpponentOverCaseDamageMul);
        opponent.PowerRange = DrawNear(playerPower, config.Tournament_FindOpponentOverCasePowerMul);
    }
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
    const auto* row = FindNearestRow(matchesPower ? rankByPower : Save::Tournament.GetRankAndStar());
    if (!row) return std::nullopt;

    Opponent opponent;
    HeroPvpData& hero = opponent.Hero;
    hero.IdHero = DrawHero(row->HeroChance);
    hero.Hp = DrawFromRange(row->HpRange);
    hero.Damage = DrawFromRange(row->DmgRange);
    hero.PowerRange = DrawFromRange(row->PowerRange);
    if (matchesPower) MatchPlayerStrength(hero);
    ReportUnequalDuel(playerPower, hero);
    hero.Name = Base::GetRandomBotName();
    hero.IdPet = DrawPet(row->PetChance);
    for (EquipmentType slot : Slots) opponent.Gear.push_back(DrawEquipment(slot, *row));
    hero.MainWeaponId = opponent.Gear.front().Index;
    return opponent;
}
