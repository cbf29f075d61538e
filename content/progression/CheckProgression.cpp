// Checks rules for the tables of heroes and gear that a single cell cannot show. CheckProgressionTables() at the end
// lists all checks. CheckChests.cpp checks from which chests players get heroes and gear.
#include "content/battle/Ability.h"
#include "content/battle/Hero.h"
#include "content/check/ConsistencyCheck.h"
#include "content/progression/Artifact.h"
#include "content/progression/SetBonus.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
// Checks that each weapon ability belongs to a main weapon.
void CheckWeapons(ConsistencyCheck& check) {
    for (AbilityType ability : GetEnumValues<AbilityType>()) {
        // The abilities from WeaponAbilityMin on belong to weapons, and their distance from it is
        // the weapon's ID. For example, the ability WeaponAbilityMin + 3 belongs to the equipment
        // with the ID 3.
        const bool isWeaponAbility = int(ability) >= Constant::WeaponAbilityMin;
        if (!isWeaponAbility) continue;
        const int weaponId = int(ability) - Constant::WeaponAbilityMin;
        const EquipmentEntity* weapon = Base::Equipment.Find(weaponId);
        // Find returns null for a missing row, so the pointer is tested before Type is read. A
        // missing piece and a piece of another type lead to the same message.
        check.Expect(weapon && weapon->Type == EquipmentType::MainWeapon,
                     {.Table = "Equipment", .Column = "Type", .Row = {{"Id", weaponId}}},
                     "there is no weapon for " + GetEnumName(ability));
        // This table is keyed by the full number of the ability, not by the weapon's ID.
        check.Expect(Base::Ability.Find(int(ability)), {.Table = "Ability"},
                     "needs the weapon's ability " + GetEnumName(ability));
    }
}

// Checks the bonuses for abilities, which contain the IDs of abilities instead of values.
void CheckAbilityBonusesOfTier(ConsistencyCheck& check, const EquipmentEntity& piece, int tier) {
    // Tiers count from 0 but the columns from 1, so tier 0 is reported as Bonus1.
    const int columnNumber = tier + 1;
    const ErrorLocation location{
        .Table = "Equipment", .Column = "Bonus" + std::to_string(columnNumber), .Row = {{"Id", piece.Id}}};
    for (const StatEntity& bonus : piece.Bonus(tier)) {
        if (bonus.Type != Stat::Ability) continue;
        // A bonus can list several abilities. Each one is looked up separately, so the message
        // names the exact ID that is missing.
        for (int abilityId : bonus.Value)
            check.Expect(Base::EquipmentAbilityBonusTable.Find(abilityId), location,
                         "EquipmentAbilityBonus has no ability " + std::to_string(abilityId));
    }
}

// Visits each tier of each piece, because any of them can hold an ability bonus.
void CheckAbilityBonuses(ConsistencyCheck& check) {
    for (const EquipmentEntity& piece : Base::Equipment)
        for (int tier = 0; tier < EquipmentEntity::Tiers; tier++) CheckAbilityBonusesOfTier(check, piece, tier);
}

// Checks the types of ability bonuses. Equipment supports only two of them.
void CheckBonusTypes(ConsistencyCheck& check) {
    for (const EquipmentAbilityBonusEntity& row : Base::EquipmentAbilityBonusTable) {
        const bool isSupported = row.Bonus.Type == AbilityUp::Dmg || row.Bonus.Type == AbilityUp::Cooldown;
        check.Expect(isSupported,
                     {.Table = "EquipmentAbilityBonus", .Column = "Bonus", .Row = {{"IdAbility", row.IdAbility}}},
                     "has no effect");
    }
}

// Returns how many pieces of the set a hero must wear for each of the set's bonuses.
std::vector<int> GetPieceCountsWithBonus(SetEquipmentType set) {
    // Find returns all rows of the set as one vector, or null if the set has no rows. The empty
    // list for null then fails the comparison in CheckSets, so a missing set is reported as well.
    const std::vector<SetEquipmentEntity>* bonuses = Base::SetEquipment.Find(set);
    if (!bonuses) return {};
    std::vector<int> pieceCounts;
    for (const SetEquipmentEntity& bonus : *bonuses) pieceCounts.push_back(bonus.Number);
    return pieceCounts;
}

// Compares whole lists, so the order matters: rows for 4, 2 and 6 pieces fail, and so do missing,
// repeated or additional rows.
void CheckSets(ConsistencyCheck& check) {
    const std::vector<int> expectedPieceCounts{2, 4, 6};
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>())
        check.Expect(GetPieceCountsWithBonus(set) == expectedPieceCounts,
                     {.Table = "SetEquipment", .Column = "Number", .Row = {{"Type", set}}},
                     GetEnumName(set) + " needs rows for 2, 4 and 6 pieces");
}

void CheckStars(ConsistencyCheck& check) {
    // UpgradeHero has one row per star, so its size is the highest number of stars, and each hero
    // must have exactly that many.
    const int maxStars = Base::UpgradeHero.size();
    for (const HeroEntity& hero : Base::Hero)
        check.Expect(int(hero.Stars.size()) == maxStars, {.Table = "Hero", .Column = "Stars", .Row = {{"Id", hero.Id}}},
                     "needs as many as UpgradeHero has rows");
    const int levelOfLastStar = LevelsPerStar * maxStars;
    // The level of the last star must itself be a valid index, hence the strict comparison. If a
    // star took 10 levels and there were 5 stars, the last star would be at level 50 and the table
    // would need at least 51 rows.
    check.Expect(Base::HeroUpgradeCurrency.size() > levelOfLastStar, {.Table = "UpgradeHeroCurrency"},
                 "has too few levels to reach the last star");
}

void CheckArtifacts(ConsistencyCheck& check) {
    for (const ArtifactEntity& artifact : Base::Artifact) {
        const std::vector<ErrorLocation::Cell> artifactRow{{"Id", artifact.Id}};
        // Relies on RarityEquipment being declared in ascending order.
        check.Expect(artifact.Rarity <= RarityEquipment::Epic,
                     {.Table = "Artifact", .Column = "Rarity", .Row = artifactRow}, "must not be higher than Epic");
        check.Expect(artifact.BuffType != ArtifactBuffType::LegendAbilityChance,
                     {.Table = "Artifact", .Column = "ArtifactBuffType", .Row = artifactRow}, "has no effect");
    }
}
}  // namespace

// The checks do not depend on each other, but they compare tables with one another, so all tables
// must be filled before this runs. A new check takes effect only when it is called here.
void CheckProgressionTables(ConsistencyCheck& check) {
    CheckWeapons(check);
    CheckBonusTypes(check);
    CheckAbilityBonuses(check);
    CheckSets(check);
    CheckStars(check);
    CheckArtifacts(check);
}
