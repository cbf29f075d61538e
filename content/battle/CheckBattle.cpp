#include "content/battle/Ability.h"
#include "content/battle/AbilityChoice.h"
#include "content/battle/Drop.h"
#include "content/battle/Hero.h"
#include "content/battle/Zone.h"
#include "content/check/ConsistencyCheck.h"
#include "framework/Constant.h"

namespace {
void CheckLevel(ConsistencyCheck& check, int zone, const LevelEntity& level) {
    check.Expect(Base::Exp.Find(level.Id), "Exp", "needs a row for level " + std::to_string(level.Id));
    std::vector<ErrorLocation::Cell> row{{"IdZone", zone}, {"IdLevel", level.Id}};
    bool hasBoss = false;
    for (int i = 0; i < level.Wave.size(); i++) {
        auto* wave = level.Wave.Find(i);
        check.Expect(wave, {"Zone", "IdWave", row}, "the level has no wave " + std::to_string(i));
        if (!wave) continue;
        check.Expect(wave->AmountSpawn.size() == wave->IdEnemy.size(),
                     {"Zone", "AmountSpawn", {row[0], row[1], {"IdWave", i}}}, "needs an entry for each IdEnemy");
        for (int enemy : wave->IdEnemy) hasBoss |= enemy == level.Mission.Boss;
    }
    MissionType type = level.Mission.Type;
    ErrorLocation mission{"Zone", "Mission", row};
    bool isSupported = type == MissionType::Kill || type == MissionType::KillBoss || type == MissionType::Time;
    check.Expect(isSupported, mission, "this type of mission is not supported");
    check.Expect(type != MissionType::KillBoss || hasBoss, mission, "no wave of the level contains its boss");
    check.Expect(type != MissionType::Time || level.Mission.Seconds > 0, mission, "needs a time above 0");
}

// Checks that a battle mode contains the signature abilities of all heroes, and that its abilities have the same type
// as in the campaign. Other values can differ.
void CheckMode(ConsistencyCheck& check, const AbilityTable& mode, const char* table) {
    for (auto& hero : Base::Hero) {
        int signatureAbility = Constant::HeroAbilityMin + hero.Id;
        check.Expect(mode.Find(signatureAbility), table,
                     "needs the hero's ability " + std::to_string(signatureAbility));
    }
    for (auto& ability : mode) {
        auto* campaignAbility = Base::Ability.Find(ability.Index);
        check.Expect(campaignAbility && campaignAbility->Type == ability.Type,
                     {table, "Type", {{"Index", ability.Index}}}, "the ability has a different type in Ability");
    }
}
}  // namespace

void CheckBattleTables(ConsistencyCheck& check) {
    for (auto& zone : Base::Zone) {
        std::vector<ErrorLocation::Cell> row{{"IdZone", zone.Id}};
        check.Expect(zone.LimitDrop.size() == zone.RateDrop.size(), {"Zone", "RateDrop", row},
                     "needs an entry for each LimitDrop");
        for (int i = 0; i < zone.Level.size(); i++) {
            auto* level = zone.Level.Find(i);
            check.Expect(level, {"Zone", "IdLevel", row}, "the zone has no level " + std::to_string(i));
            if (level) CheckLevel(check, zone.Id, *level);
        }
    }
    CheckMode(check, Base::Ability, "Ability");
    CheckMode(check, Base::AbilityTournament, "AbilityTournament");
    CheckMode(check, Base::AbilityTitan, "TitanAbility");
    CheckMode(check, Base::AbilityDailyBoss, "AbilityDailyBoss");
    CheckMode(check, Base::AbilityPvp, "AbilityPvp");
    CheckMode(check, Base::AbilityBattleFood, "AbilityBattleFood");
    for (auto& ability : Base::Ability) {
        if (!ability.IsOneTimeReward()) continue;
        for (int zone : ability.Show)
            check.Expect(Base::AbilityExtraConfigTable.Find(zone), "AbilityExtraConfig",
                         "needs a row for zone " + std::to_string(zone));
    }
    for (auto& drop : Base::DropGGE)
        check.Expect(drop.CoinDropChance + drop.DiamondDropChance + drop.EquipmentDropChance + drop.RuneDropChance <= 1,
                     {"DropGGE", "CoinDropChance", {{"Zone", drop.Zone}}}, "the four chances together are more than 1");
}
