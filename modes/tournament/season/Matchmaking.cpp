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
constexpr float OverPower = 3;  // multiple of the opponent's power

// Returns the row with the nearest rank and star, because the table has gaps. Returns nullptr if it is empty.
const TournamentOpponentEntity* NearestRow(RankStarPair standing) {
    const TournamentOpponentEntity* nearest = nullptr;
    auto away = [&](const TournamentOpponentEntity& row) {
        return std::pair{std::abs(row.RankId - standing.Rank), std::abs(row.StarId - standing.Star)};
    };
    for (auto& rows : Base::TournamentOpponent)
        for (auto& row : rows)
            if (!nearest || away(row) < away(*nearest)) nearest = &row;
    return nearest;
}

// Returns a random number. The upper end of the range is excluded.
int Within(IntRange range) { return Random(range.Min, range.Max - 1); }

int Around(double own, Vec spread) { return int(std::nearbyint((1 + Random(spread)) * own)); }

void MatchStrength(HeroPvpData& hero) {
    const GameConfig& t = Tuning();
    Strength equal = GetBotStrength(hero.IdHero);
    auto ownPower = double(Save::Hero.Power);
    if (Save::Tournament.IsNoRank()) {
        hero.Hp = Around(equal.Hp, t.Tournament_FindOpponentNoRankCaseHpMul);
        hero.Damage = Around(equal.Damage, t.Tournament_FindOpponentNoRankCaseDamageMul);
        hero.PowerRange = Around(ownPower, t.Tournament_FindOpponentNoRankCasePowerMul);
    } else {
        hero.Hp = Around(equal.Hp, t.Tournament_FindOpponentOverCaseHpMul);
        hero.Damage = Around(equal.Damage, t.Tournament_FindOpponentOverCaseDamageMul);
        hero.PowerRange = Around(ownPower, t.Tournament_FindOpponentOverCasePowerMul);
    }
}

EquipmentSave DrawPiece(EquipmentType slot, const TournamentOpponentEntity& row) {
    EquipmentSave piece;
    piece.Index = Random(Base::GetEquipmentForSlot(slot))->Id;
    piece.Rarity = RarityEquipment(row.EquipmentRarityRate.DrawIndex());
    int levels = int(Base::Rarity[piece.Rarity].Upgrade.size());
    piece.Level =
        std::clamp(Within(row.EquipmentLevelRange), 1, std::max(1, levels)) - 1;  // the table counts levels from 1
    return piece;
}

template <class Table>
int AnyIdOf(const Table& table) {
    return std::next(table.begin(), Random(0, table.size() - 1))->Id;
}
}  // namespace

std::optional<Matchmaking::Opponent> Matchmaking::FindRandomOpponent() {
    const TournamentSave& record = Save::Tournament;
    PlayerStat player;
    RankStarPair byPower = Base::FindRankByPower(player.Power());
    bool isTooStrong = record.GetStanding() < byPower;
    bool goesByPower =
        record.IsNoRank() || (isTooStrong && RandomInRange(Tuning().Tournament_FindOpponentOverPowerRate));
    auto* row = NearestRow(goesByPower ? byPower : record.GetStanding());
    if (!row) return {};

    Opponent opponent;
    HeroPvpData& hero = opponent.Hero;
    hero.IdHero = RandomInRange(row->HeroChance) ? 0 : AnyIdOf(Base::Hero);
    hero.Hp = Within(row->HpRange);
    hero.Damage = Within(row->DmgRange);
    hero.PowerRange = Within(row->PowerRange);
    if (goesByPower) MatchStrength(hero);
    if (player.Power() >= OverPower * float(hero.PowerRange)) FirebaseManager::OnOverPowerTournament();
    hero.Name = Base::GetRandomBotName();
    hero.IdPet = RandomInRange(row->PetChance) ? AnyIdOf(Base::Pet) : -1;
    for (EquipmentType slot : Slots) opponent.Gear.push_back(DrawPiece(slot, *row));
    hero.MainWeaponId = opponent.Gear.front().Index;
    return opponent;
}
