// Checks that the tables of battles fit together. Each error names the table, the column and the row.
#include "content/battle/Ability.h"
#include "content/battle/AbilityChoice.h"
#include "content/battle/Drop.h"
#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/check/ConsistencyCheck.h"
#include "framework/Constant.h"

namespace {
// Returns the place of an error in the table of zones. `row` identifies the zone, and optionally its level and wave.
ErrorLocation MakeZoneLocation(const char* column, std::vector<ErrorLocation::Cell> row) {
    return {.Table = "Zone", .Column = column, .Row = std::move(row)};
}

// Wave IDs must run from 0 without gaps. If a level has the waves 0, 1 and 3, the loop looks for
// 0, 1 and 2 and reports 2 as missing. Wave 3 gets its own check only when the gap is closed.
void CheckWaves(ConsistencyCheck& check, int zoneId, const LevelEntity& level) {
    for (int waveId = 0; waveId < level.Wave.size(); waveId++) {
        const WaveEntity* wave = level.Wave.Find(waveId);
        check.Expect(wave, MakeZoneLocation("IdWave", {{"IdZone", zoneId}, {"IdLevel", level.Id}}),
                     "the level has no wave " + std::to_string(waveId));
        // `Expect` only records the error, so a missing wave must be skipped before its lists are
        // read.
        if (!wave) continue;
        // The two lists belong together by position: entry i of AmountSpawn is the number for
        // entry i of IdEnemy.
        check.Expect(wave->AmountSpawn.size() == wave->IdEnemy.size(),
                     MakeZoneLocation("AmountSpawn", {{"IdZone", zoneId}, {"IdLevel", level.Id}, {"IdWave", waveId}}),
                     "needs an entry for each IdEnemy");
    }
}

// Goes through the waves that exist instead of counting IDs, so it also finds an enemy in a wave
// behind a gap.
bool HasWaveWithEnemy(const LevelEntity& level, int enemyId) {
    return std::ranges::any_of(
        level.Wave, [enemyId](const WaveEntity& wave) { return std::ranges::count(wave.IdEnemy, enemyId) > 0; });
}

void CheckMission(ConsistencyCheck& check, int zoneId, const LevelEntity& level) {
    const MissionEntity& mission = level.Mission;
    const ErrorLocation location = MakeZoneLocation("Mission", {{"IdZone", zoneId}, {"IdLevel", level.Id}});
    switch (mission.Type) {
        // Needs no check, because the number of kills is summed up from the waves while the table
        // is loaded.
        case MissionType::Kill:
            break;
        case MissionType::KillBoss:
            check.Expect(HasWaveWithEnemy(level, mission.Boss), location, "no wave of the level contains its boss");
            break;
        // "Time;0" can be read as a mission, so the loader accepts it and only this check reports
        // it.
        case MissionType::Time:
            check.Expect(mission.Seconds > 0, location, "needs a time above 0");
            break;
        // Survive, Destination, Collect and Defense end up here, although the loader can read
        // them.
        default:
            check.AddError(location, "this type of mission is not supported");
    }
}

void CheckZone(ConsistencyCheck& check, const ZoneEntity& zone) {
    check.Expect(zone.LimitDrop.size() == zone.RateDrop.size(), MakeZoneLocation("RateDrop", {{"IdZone", zone.Id}}),
                 "needs an entry for each LimitDrop");
    // Level IDs must also run from 0 without gaps. `ZoneEntity::GetBossId` depends on this,
    // because it uses the number of levels minus 1 as the ID of the last level.
    for (int levelId = 0; levelId < zone.Level.size(); levelId++) {
        const LevelEntity* level = zone.Level.Find(levelId);
        check.Expect(level, MakeZoneLocation("IdLevel", {{"IdZone", zone.Id}}),
                     "the zone has no level " + std::to_string(levelId));
        if (!level) continue;
        // Exp is keyed by the level number alone, so one row serves the levels with this number in
        // all zones.
        check.Expect(Base::Exp.Find(levelId), {.Table = "Exp"}, "needs a row for level " + std::to_string(levelId));
        CheckWaves(check, zone.Id, *level);
        CheckMission(check, zone.Id, *level);
    }
}

// Checks that a battle mode contains the signature abilities of all heroes.
void CheckSignatureAbilities(ConsistencyCheck& check, const AbilityTable& modeAbilities) {
    for (const HeroEntity& hero : Base::Hero) {
        // Signature abilities are found by index, not by type: hero 3 needs the ability 1003.
        const int signatureAbilityIndex = Constant::HeroAbilityMin + hero.Id;
        check.Expect(modeAbilities.Find(signatureAbilityIndex), {.Table = modeAbilities.GetName()},
                     "needs the hero's ability " + std::to_string(signatureAbilityIndex));
    }
}

// Checks that the abilities of a battle mode have the same type as in the campaign. Other values can differ.
void CheckAbilityTypes(ConsistencyCheck& check, const AbilityTable& modeAbilities) {
    for (const AbilityEntity& ability : modeAbilities) {
        const AbilityEntity* campaignAbility = Base::Ability.Find(ability.Index);
        // The null check has to come first. An ability that the campaign lacks counts as a
        // different type, so both cases give the same error.
        const bool hasSameType = campaignAbility && campaignAbility->Type == ability.Type;
        check.Expect(hasSameType,
                     {.Table = modeAbilities.GetName(), .Column = "Type", .Row = {{"Index", ability.Index}}},
                     "the ability has a different type in Ability, or is missing there");
    }
}

// Checks the abilities that only give coins or health once. Another table contains the amounts for each zone.
void CheckAmountsOfInstantAbilities(ConsistencyCheck& check) {
    for (const AbilityEntity& ability : Base::Ability) {
        if (!ability.HasOnlyInstantEffect()) continue;
        // An ability with an empty list of zones needs no amounts.
        for (int zoneId : ability.Show)  // the zones in which the ability is offered
            check.Expect(Base::AbilityExtraConfigTable.Find(zoneId), {.Table = "AbilityExtraConfig"},
                         "needs a row for zone " + std::to_string(zoneId));
    }
}

void CheckDropChances(ConsistencyCheck& check) {
    for (const DropGGEEntity& drop : Base::DropGGE) {
        // Adds only the chances of the four kinds of loot; the rarities of equipment have their
        // own weights. Chances of 0.5, 0.25, 0.125 and 0.125 add up to exactly 1 and pass. The sum
        // is compared without a tolerance.
        const float totalChance =
            drop.CoinDropChance + drop.DiamondDropChance + drop.EquipmentDropChance + drop.RuneDropChance;
        check.Expect(totalChance <= 1, {.Table = "DropGGE", .Column = "CoinDropChance", .Row = {{"Zone", drop.Zone}}},
                     "the four chances together are more than 1");
    }
}
}  // namespace

// The tables must be loaded before this call, because a loop over an empty table reports nothing.
void CheckBattleTables(ConsistencyCheck& check) {
    for (const ZoneEntity& zone : Base::Zone) CheckZone(check, zone);
    // The campaign's table is in the list for the check of signature abilities. Its type check
    // compares the table with itself.
    for (const AbilityTable* modeAbilities : {&Base::Ability, &Base::AbilityTournament, &Base::AbilityTitan,
                                              &Base::AbilityDailyBoss, &Base::AbilityPvp, &Base::AbilityBattleFood}) {
        CheckSignatureAbilities(check, *modeAbilities);
        CheckAbilityTypes(check, *modeAbilities);
    }
    CheckAmountsOfInstantAbilities(check);
    CheckDropChances(check);
}
