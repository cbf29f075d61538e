// Checks rules for the tables of heroes, gear and chests that a single cell cannot show. CheckProgressionTables() at
// the end lists all checks.
#include <cmath>

#include "content/battle/Ability.h"
#include "content/battle/Hero.h"
#include "content/check/ConsistencyCheck.h"
#include "content/progression/Artifact.h"
#include "content/progression/Banner.h"
#include "content/progression/Chest.h"
#include "content/progression/SetBonus.h"
#include "content/progression/Upgrade.h"
#include "framework/Constant.h"

namespace {
// Checks that the sum of the weights is 1, because the game shows them as percentages.
void CheckSum(ConsistencyCheck& check, const Weights& weights, const ErrorLocation& location) {
    constexpr float tolerance = 0.001f;
    check.Expect(std::abs(weights.Sum() - 1) < tolerance, location, "the weights do not sum to 1");
}

// Describes the rows of the table Equipment that match the filter. The column Random determines whether a piece can
// drop.
std::string DescribeRows(EquipmentType slot, Base::EquipmentFilter filter) {
    const std::string condition = filter == Base::EquipmentFilter::Droppable ? "Random is 1" : "Random is 0";
    return "Type is " + GetEnumName(slot) + " and " + condition;
}

// Checks that at least one piece of equipment exists for each slot that players can draw from a chest or banner.
// `filter` selects the pieces that the chest or banner can contain.
void CheckDrawableSlots(ConsistencyCheck& check, const Weights& slotWeights, Base::EquipmentFilter filter,
                        const std::string& chestName) {
    for (EquipmentType slot : GetEnumValues<EquipmentType>()) {
        const bool canBeDrawn = slotWeights[int(slot)] != 0;
        if (!canBeDrawn) continue;
        const bool hasEquipment = !Base::GetEquipmentForSlot(slot, filter).empty();
        check.Expect(hasEquipment, {.Table = "Equipment"},
                     chestName + " needs a row where " + DescribeRows(slot, filter));
    }
}

void CheckChests(ConsistencyCheck& check) {
    for (const ChestEntity& chest : Base::Chest) {
        CheckDrawableSlots(check, chest.Equipment, Base::EquipmentFilter::Droppable, GetEnumName(chest.Type));
        CheckSum(check, chest.Rarity, {.Table = "Chest", .Column = "Rarity", .Row = {{"Type", chest.Type}}});
    }
}

// Checks that the chest RoyalS contains only equipment of rarity Epic or higher. Players get this chest after nine
// openings without such equipment.
void CheckGuaranteedChest(ConsistencyCheck& check) {
    const ChestEntity* chest = Base::Chest.Find(ChestType::RoyalS);
    if (!chest) return;  // reported by the rule `has` of the column Type
    for (int rarity = 0; rarity < int(RarityEquipment::Epic); rarity++)
        check.Expect(chest->Rarity[rarity] == 0, {.Table = "Chest", .Column = "Rarity", .Row = {{"Type", chest->Type}}},
                     "must only give equipment of rarity Epic or higher");
}

void CheckHeroChest(ConsistencyCheck& check) {
    constexpr int openingCount = 50, openingsPerRow = 10;
    const HeroChestEntity* lastOpening = Base::HeroChest.Find(openingCount / openingsPerRow);
    if (!lastOpening) return;  // reported by the check of the number of rows
    check.Expect(lastOpening->HeroRarity == 1,
                 {.Table = "HeroChest", .Column = "HeroRarity", .Row = {{"Id", lastOpening->Id}}},
                 "must be 1, because the last opening always gives a hero");
}

void CheckBanners(ConsistencyCheck& check) {
    for (const SBannerEntity& banner : Base::SBanner) {
        const std::string bannerName = "the banner of hero " + std::to_string(banner.Id);
        CheckDrawableSlots(check, banner.EquipmentType, Base::EquipmentFilter::Droppable, bannerName);
        CheckDrawableSlots(check, banner.EquipmentType, Base::EquipmentFilter::BannerOnly, bannerName);
        CheckSum(check, banner.Rarity, {.Table = "SBanner", .Column = "Rarity", .Row = {{"Id", banner.Id}}});
    }
}

// Checks that each weapon ability belongs to a main weapon.
void CheckWeapons(ConsistencyCheck& check) {
    for (AbilityType ability : GetEnumValues<AbilityType>()) {
        const bool isWeaponAbility = int(ability) >= Constant::WeaponAbilityMin;
        if (!isWeaponAbility) continue;
        const int weaponId = int(ability) - Constant::WeaponAbilityMin;
        const EquipmentEntity* weapon = Base::Equipment.Find(weaponId);
        check.Expect(weapon && weapon->Type == EquipmentType::MainWeapon,
                     {.Table = "Equipment", .Column = "Type", .Row = {{"Id", weaponId}}},
                     "there is no weapon for " + GetEnumName(ability));
        check.Expect(Base::Ability.Find(int(ability)), {.Table = "Ability"},
                     "needs the weapon's ability " + GetEnumName(ability));
    }
}

// Checks the bonuses for abilities, which contain the IDs of abilities instead of values.
void CheckAbilityBonuses(ConsistencyCheck& check, const EquipmentEntity& piece, int tier) {
    const int columnNumber = tier + 1;
    const ErrorLocation location{
        .Table = "Equipment", .Column = "Bonus" + std::to_string(columnNumber), .Row = {{"Id", piece.Id}}};
    for (const StatEntity& bonus : piece.Bonus(tier)) {
        if (bonus.Type != Stat::Ability) continue;
        for (int abilityId : bonus.Value)
            check.Expect(Base::EquipmentAbilityBonusTable.Find(abilityId), location,
                         "EquipmentAbilityBonus has no ability " + std::to_string(abilityId));
    }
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
    const std::vector<SetEquipmentEntity>* bonuses = Base::SetEquipment.Find(set);
    if (!bonuses) return {};
    std::vector<int> pieceCounts;
    for (const SetEquipmentEntity& bonus : *bonuses) pieceCounts.push_back(bonus.Number);
    return pieceCounts;
}

void CheckSets(ConsistencyCheck& check) {
    const std::vector<int> expectedPieceCounts{2, 4, 6};
    for (SetEquipmentType set : GetEnumValues<SetEquipmentType>())
        check.Expect(GetPieceCountsWithBonus(set) == expectedPieceCounts,
                     {.Table = "SetEquipment", .Column = "Number", .Row = {{"Type", set}}},
                     GetEnumName(set) + " needs rows for 2, 4 and 6 pieces");
}

void CheckStars(ConsistencyCheck& check) {
    const int maxStars = Base::UpgradeHero.size();
    for (const HeroEntity& hero : Base::Hero)
        check.Expect(int(hero.Stars.size()) == maxStars, {.Table = "Hero", .Column = "Stars", .Row = {{"Id", hero.Id}}},
                     "needs as many as UpgradeHero has rows");
    const int levelOfLastStar = LevelsPerStar * maxStars;
    check.Expect(Base::HeroUpgradeCurrency.size() > levelOfLastStar, {.Table = "UpgradeHeroCurrency"},
                 "has too few levels to reach the last star");
}

void CheckArtifacts(ConsistencyCheck& check) {
    for (const ArtifactEntity& artifact : Base::Artifact) {
        const std::vector<ErrorLocation::Cell> artifactRow{{"Id", artifact.Id}};
        check.Expect(artifact.Rarity <= RarityEquipment::Epic,
                     {.Table = "Artifact", .Column = "Rarity", .Row = artifactRow}, "must not be higher than Epic");
        check.Expect(artifact.BuffType != ArtifactBuffType::LegendAbilityChance,
                     {.Table = "Artifact", .Column = "ArtifactBuffType", .Row = artifactRow}, "has no effect");
    }
}
}  // namespace

void CheckProgressionTables(ConsistencyCheck& check) {
    CheckChests(check);
    CheckGuaranteedChest(check);
    CheckHeroChest(check);
    CheckBanners(check);
    CheckWeapons(check);
    CheckBonusTypes(check);
    for (const EquipmentEntity& piece : Base::Equipment)
        for (int tier = 0; tier < EquipmentEntity::Tiers; tier++) CheckAbilityBonuses(check, piece, tier);
    CheckSets(check);
    CheckStars(check);
    CheckArtifacts(check);
}
