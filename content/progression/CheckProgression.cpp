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
    check.Expect(std::abs(weights.Sum() - 1) < 0.001f, location, "the weights do not sum to 1");
}

// Checks that each slot that can be drawn has at least one piece of equipment.
void CheckSlots(ConsistencyCheck& check, const Weights& slots, Base::EquipmentFilter pieces,
                const std::string& source) {
    for (auto slot : GetEnumValues<EquipmentType>())
        check.Expect(slots[int(slot)] == 0 || !Base::GetEquipmentForSlot(slot, pieces).empty(), "Equipment",
                     source + " needs a " + GetEnumName(slot) +
                         (pieces == Base::EquipmentFilter::Droppable ? " with" : " without") + " Random");
}

void CheckDraws(ConsistencyCheck& check) {
    for (auto& chest : Base::Chest) {
        CheckSlots(check, chest.Equipment, Base::EquipmentFilter::Droppable, GetEnumName(chest.Type));
        CheckSum(check, chest.Rarity, {"Chest", "Rarity", {{"Type", chest.Type}}});
    }
    if (auto* special = Base::Chest.Find(ChestType::RoyalS))
        for (int rarity = 0; rarity < int(RarityEquipment::Epic); rarity++)
            check.Expect(special->Rarity[rarity] == 0, {"Chest", "Rarity", {{"Type", special->Type}}},
                         "must only give equipment of rarity Epic or higher");
    constexpr int rowOfLastOpening = 5;  // row of the fiftieth opening
    if (auto* last = Base::HeroChest.Find(rowOfLastOpening))
        check.Expect(last->HeroRarity == 1, {"HeroChest", "HeroRarity", {{"Id", last->Id}}},
                     "must be 1, because the last opening always gives a hero");
    for (auto& banner : Base::SBanner) {
        std::string source = "the banner of hero " + std::to_string(banner.Id);
        CheckSlots(check, banner.EquipmentType, Base::EquipmentFilter::Droppable, source);
        CheckSlots(check, banner.EquipmentType, Base::EquipmentFilter::BannerOnly, source);
        CheckSum(check, banner.Rarity, {"SBanner", "Rarity", {{"Id", banner.Id}}});
    }
}

void CheckWeapons(ConsistencyCheck& check) {
    for (auto weapon : GetEnumValues<AbilityType>()) {
        if (int(weapon) < Constant::WeaponAbilityMin) continue;
        auto* piece = Base::Equipment.Find(int(weapon) - Constant::WeaponAbilityMin);
        check.Expect(piece && piece->Type == EquipmentType::MainWeapon,
                     {"Equipment", "Type", {{"Id", int(weapon) - Constant::WeaponAbilityMin}}},
                     "there is no weapon for " + GetEnumName(weapon));
        check.Expect(Base::Ability.Find(int(weapon)), "Ability", "needs the weapon's ability " + GetEnumName(weapon));
    }
}

// Checks the bonuses for abilities, which contain the IDs of abilities instead of values.
void CheckAbilityBonuses(ConsistencyCheck& check, const EquipmentEntity& piece, int tier) {
    for (auto& line : piece.Bonus(tier)) {
        if (line.Type != Stat::Ability) continue;
        for (int ability : line.Value)
            check.Expect(Base::EquipmentAbilityBonusTable.Find(ability),
                         {"Equipment", "Bonus" + std::to_string(tier + 1), {{"Id", piece.Id}}},
                         "EquipmentAbilityBonus has no ability " + std::to_string(ability));
    }
}

// Checks the types of ability bonuses. Equipment supports only two of them.
void CheckBonusTypes(ConsistencyCheck& check) {
    for (auto& row : Base::EquipmentAbilityBonusTable)
        check.Expect(row.Bonus.Type == AbilityUp::Dmg || row.Bonus.Type == AbilityUp::Cooldown,
                     {"EquipmentAbilityBonus", "Bonus", {{"IdAbility", row.IdAbility}}}, "has no effect");
}

void CheckSets(ConsistencyCheck& check) {
    for (auto set : GetEnumValues<SetEquipmentType>()) {
        std::vector<int> pieces;
        if (auto* bonuses = Base::SetEquipment.Find(set))
            for (auto& bonus : *bonuses) pieces.push_back(bonus.Number);
        check.Expect(pieces == std::vector{2, 4, 6}, {"SetEquipment", "Number", {{"Type", set}}},
                     GetEnumName(set) + " needs rows for 2, 4 and 6 pieces");
    }
}

void CheckStars(ConsistencyCheck& check) {
    for (auto& hero : Base::Hero)
        check.Expect(int(hero.Stars.size()) == Base::UpgradeHero.size(), {"Hero", "Stars", {{"Id", hero.Id}}},
                     "needs as many as UpgradeHero has rows");
    check.Expect(Base::HeroUpgradeCurrency.size() > LevelsPerStar * Base::UpgradeHero.size(), "UpgradeHeroCurrency",
                 "has too few levels to reach the last star");
}

void CheckArtifacts(ConsistencyCheck& check) {
    for (auto& artifact : Base::Artifact) {
        std::vector<ErrorLocation::Cell> row{{"Id", artifact.Id}};
        check.Expect(artifact.Rarity <= RarityEquipment::Epic, {"Artifact", "Rarity", row},
                     "must not be higher than Epic");
        check.Expect(artifact.BuffType != ArtifactBuffType::LegendAbilityChance, {"Artifact", "ArtifactBuffType", row},
                     "has no effect");
    }
}
}  // namespace

void CheckProgressionTables(ConsistencyCheck& check) {
    CheckDraws(check);
    CheckWeapons(check);
    CheckBonusTypes(check);
    for (auto& piece : Base::Equipment)
        for (int tier = 0; tier < EquipmentEntity::Tiers; tier++) CheckAbilityBonuses(check, piece, tier);
    CheckSets(check);
    CheckStars(check);
    CheckArtifacts(check);
}
