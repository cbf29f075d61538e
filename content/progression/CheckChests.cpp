// Checks rules for the tables of chests and banners that a single cell cannot show. CheckChestTables() at the end lists
// all checks.
#include <cmath>

#include "content/check/ConsistencyCheck.h"
#include "content/progression/Banner.h"
#include "content/progression/Chest.h"
#include "content/progression/Equipment.h"

namespace {
// Checks that the sum of the weights is 1, because the game shows them as percentages.
void CheckWeightsSumToOne(ConsistencyCheck& check, const Weights& weights, const ErrorLocation& location) {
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
        CheckWeightsSumToOne(check, chest.Rarity,
                             {.Table = "Chest", .Column = "Rarity", .Row = {{"Type", chest.Type}}});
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

// HeroChest.cpp guarantees a hero after 50 openings, and the table has a row for every tenth of them. So the last row
// must promise the hero, too.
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
        CheckWeightsSumToOne(check, banner.Rarity,
                             {.Table = "SBanner", .Column = "Rarity", .Row = {{"Id", banner.Id}}});
    }
}
}  // namespace

void CheckChestTables(ConsistencyCheck& check) {
    CheckChests(check);
    CheckGuaranteedChest(check);
    CheckHeroChest(check);
    CheckBanners(check);
}
