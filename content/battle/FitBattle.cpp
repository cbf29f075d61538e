/*
 * Checks the battle tables against each other and records each mismatch as an error with its table
 * and, where one is known, its column and row. `CheckBattleTables` goes from zones to levels, and
 * `FitLevel` from there to waves and the mission. `FitMode` then compares each mode's abilities
 * with the heroes and with the campaign. An error does not stop the run, so missing rows are
 * skipped before they are used. All tables must be loaded first.
 */
#include "content/battle/Ability.h"
#include "content/battle/AbilityChoice.h"
#include "content/battle/Drop.h"
#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/check/ConsistencyCheck.h"
#include "framework/Constant.h"

namespace {
void FitLevel(ConsistencyCheck& fit, int zone, const LevelEntity& level) {
    fit.Expect(Base::Exp.Find(level.Id), "Exp", "needs a row for level " + std::to_string(level.Id));
    // Shared by the errors of this level; errors about a single wave add the wave's ID to these
    // two cells.
    std::vector<ErrorLocation::Cell> row{{"IdZone", zone}, {"IdLevel", level.Id}};
    bool hasBoss = false;
    // Expects the IDs 0 to size - 1. With the waves 0 and 2, it looks for 0 and 1 and reports 1.
    for (int i = 0; i < level.Wave.size(); i++) {
        auto* wave = level.Wave.Find(i);
        fit.Expect(wave, {"Zone", "IdWave", row}, "the level has no wave " + std::to_string(i));
        if (!wave) continue;
        fit.Expect(wave->AmountSpawn.size() == wave->IdEnemy.size(),
                   {"Zone", "AmountSpawn", {row[0], row[1], {"IdWave", i}}}, "needs an entry for each IdEnemy");
        // Collects over all waves found, so the boss may come in any of them. The result only
        // matters for KillBoss missions.
        for (int enemy : wave->IdEnemy) hasBoss |= enemy == level.Mission.Boss;
    }
    MissionType type = level.Mission.Type;
    ErrorLocation mission{"Zone", "Mission", row};
    bool isKnown = type == MissionType::Kill || type == MissionType::KillBoss || type == MissionType::Time;
    // The other types of mission can be loaded from the table, but fail here.
    fit.Expect(isKnown, mission, "the level cannot be won");
    // Each of these two conditions is true at once for other types, so a Kill mission passes both
    // without a boss or a time.
    fit.Expect(type != MissionType::KillBoss || hasBoss, mission, "the level never sends its boss");
    fit.Expect(type != MissionType::Time || level.Mission.Seconds > 0, mission, "the level takes no time");
}

// Any hero can fight in any mode. It may balance an ability anew, but that stays the campaign's ability.
void FitMode(ConsistencyCheck& fit, const AbilityTable& mode, const char* table) {
    // `table` must be the name of `mode`, because errors show it as the place to correct.
    for (auto& hero : Base::Hero) {
        int signature = Constant::HeroAbilityMin + hero.Id;
        fit.Expect(mode.Find(signature), table, "needs the hero's ability " + std::to_string(signature));
    }
    for (auto& ability : mode) {
        auto* campaign = Base::Ability.Find(ability.Index);
        // Tests for null before reading the type, so an ability that is missing in the campaign is
        // reported too.
        fit.Expect(campaign && campaign->Type == ability.Type, {table, "Type", {{"Index", ability.Index}}},
                   "this ability is another one in Ability");
    }
}
}  // namespace

void CheckBattleTables(ConsistencyCheck& fit) {
    for (auto& zone : Base::Zone) {
        std::vector<ErrorLocation::Cell> row{{"IdZone", zone.Id}};
        fit.Expect(zone.LimitDrop.size() == zone.RateDrop.size(), {"Zone", "RateDrop", row},
                   "needs an entry for each LimitDrop");
        for (int i = 0; i < zone.Level.size(); i++) {
            auto* level = zone.Level.Find(i);
            fit.Expect(level, {"Zone", "IdLevel", row}, "the zone has no level " + std::to_string(i));
            if (level) FitLevel(fit, zone.Id, *level);
        }
    }
    // Here the campaign is compared with itself, so only the heroes' abilities can be missing.
    FitMode(fit, Base::Ability, "Ability");
    FitMode(fit, Base::AbilityTournament, "AbilityTournament");
    FitMode(fit, Base::AbilityTitan, "TitanAbility");
    FitMode(fit, Base::AbilityDailyBoss, "AbilityDailyBoss");
    FitMode(fit, Base::AbilityPvp, "AbilityPvp");
    FitMode(fit, Base::AbilityBattleFood, "AbilityBattleFood");
    for (auto& ability : Base::Ability) {
        if (!ability.IsFiller()) continue;
        for (int zone : ability.Show)
            fit.Expect(Base::AbilityExtraConfigTable.Find(zone), "AbilityExtraConfig",
                       "needs a row for zone " + std::to_string(zone));
    }
    for (auto& drop : Base::DropGGE)
        fit.Expect(drop.CoinDropChance + drop.DiamondDropChance + drop.EquipmentDropChance + drop.RuneDropChance <= 1,
                   {"DropGGE", "CoinDropChance", {{"Zone", drop.Zone}}}, "the four chances together are more than 1");
}
