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
// The player counts as too strong if their power is at least this multiple of the opponent's power.
constexpr float OverPowerFactor = 3;

// Returns the row with the nearest rank and star, because the table does not contain all of them. Returns nullptr if
// the table is empty.
const TournamentOpponentEntity* FindNearestRow(RankStarPair standing) {
    const TournamentOpponentEntity* nearest = nullptr;
    auto getDistance = [&](const TournamentOpponentEntity& row) {
        return std::pair{std::abs(row.RankId - standing.Rank), std::abs(row.StarId - standing.Star)};
    };
    for (auto& rows : Base::TournamentOpponent)
        for (auto& row : rows)
            if (!nearest || getDistance(row) < getDistance(*nearest)) nearest = &row;
    return nearest;
}

// Returns a random number from the range, excluding its upper end.
int DrawFromRange(IntRange range) { return Random(range.Min, range.Max - 1); }

int DrawAround(double playerValue, Vec spread) { return int(std::nearbyint((1 + Random(spread)) * playerValue)); }

void MatchStrength(HeroPvpData& hero) {
    const GameConfig& tuning = Tuning();
    BotStats playerStrength = GetBotStatsMatchingPlayer(hero.IdHero);
    auto playerPower = double(Save::Hero.Power);
    if (Save::Tournament.IsNoRank()) {
        hero.Hp = DrawAround(playerStrength.Hp, tuning.Tournament_FindOpponentNoRankCaseHpMul);
        hero.Damage = DrawAround(playerStrength.Damage, tuning.Tournament_FindOpponentNoRankCaseDamageMul);
        hero.PowerRange = DrawAround(playerPower, tuning.Tournament_FindOpponentNoRankCasePowerMul);
    } else {
        hero.Hp = DrawAround(playerStrength.Hp, tuning.Tournament_FindOpponentOverCaseHpMul);
        hero.Damage = DrawAround(playerStrength.Damage, tuning.Tournament_FindOpponentOverCaseDamageMul);
        hero.PowerRange = DrawAround(playerPower, tuning.Tournament_FindOpponentOverCasePowerMul);
    }
}

EquipmentSave DrawItem(EquipmentType slot, const TournamentOpponentEntity& row) {
    EquipmentSave item;
    item.Index = Random(Base::GetEquipmentForSlot(slot))->Id;
    item.Rarity = RarityEquipment(row.EquipmentRarityRate.PickRandomIndex());
    int levelCount = int(Base::Rarity[item.Rarity].Upgrade.size());
    // The table counts levels from 1.
    item.Level = std::clamp(DrawFromRange(row.EquipmentLevelRange), 1, std::max(1, levelCount)) - 1;
    return item;
}

template <class Table>
int DrawId(const Table& table) {
    return std::next(table.begin(), Random(0, table.size() - 1))->Id;
}
}  // namespace

std::optional<Matchmaking::Opponent> Matchmaking::FindRandomOpponent() {
    const TournamentSave& record = Save::Tournament;
    PlayerStat player;
    RankStarPair powerRank = Base::FindRankByPower(player.Power());
    bool isTooStrong = record.GetRankAndStar() < powerRank;
    bool matchesPower =
        record.IsNoRank() || (isTooStrong && RandomInRange(Tuning().Tournament_FindOpponentOverPowerRate));
    auto* row = FindNearestRow(matchesPower ? powerRank : record.GetRankAndStar());
    if (!row) return {};

    Opponent opponent;
    HeroPvpData& hero = opponent.Hero;
    constexpr int defaultHeroId = 0, noPetId = -1;
    hero.IdHero = RandomInRange(row->HeroChance) ? defaultHeroId : DrawId(Base::Hero);
    hero.Hp = DrawFromRange(row->HpRange);
    hero.Damage = DrawFromRange(row->DmgRange);
    hero.PowerRange = DrawFromRange(row->PowerRange);
    if (matchesPower) MatchStrength(hero);
    if (player.Power() >= OverPowerFactor * float(hero.PowerRange)) FirebaseManager::OnOverPowerTournament();
    hero.Name = Base::GetRandomBotName();
    hero.IdPet = RandomInRange(row->PetChance) ? DrawId(Base::Pet) : noPetId;
    for (EquipmentType slot : Slots) opponent.Gear.push_back(DrawItem(slot, *row));
    hero.MainWeaponId = opponent.Gear.front().Index;
    return opponent;
}
