/*
 * Checks the progression tables against each other and against the enums and constants that the
 * code relies on. CheckProgressionTables is the entry point and hands the same ConsistencyCheck to
 * one group of checks after another. Each check passes a condition, a place in the tables and a
 * message to Expect. The groups only read the tables and share no other state, so a new rule can
 * be added as one more function called from there.
 */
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
// Players read these weights as percentages.
void FitFractions(ConsistencyCheck& fit, const Weights& weights, const ErrorLocation& at) {
    // The tolerance absorbs float rounding, since weights such as 0.7, 0.2 and 0.1 need not add up
    // to exactly 1. A sum of 0.9995 passes, while 0.99 fails.
    fit.Expect(std::abs(weights.Sum() - 1) < 0.001f, at, "the weights do not sum to 1");
}

// Whatever slot is drawn, there must be a piece for it.
void FitSlots(ConsistencyCheck& fit, const Weights& slots, Base::Pieces pieces, const std::string& whose) {
    // The enum value is the index of the slot's weight. A slot with weight 0 cannot be drawn, so
    // it passes without a matching piece.
    for (auto slot : GetEnumValues<EquipmentType>())
        fit.Expect(
            slots[int(slot)] == 0 || !Base::GetEquipmentForSlot(slot, pieces).empty(), "Equipment",
            whose + " finds no " + NameOf(slot) + (pieces == Base::Pieces::Random ? " with" : " without") + " Random");
}

void FitDraws(ConsistencyCheck& fit) {
    for (auto& chest : Base::Chest) {
        FitSlots(fit, chest.Equipment, Base::Pieces::Random, NameOf(chest.Type));
        FitFractions(fit, chest.Rarity, {"Chest", "Rarity", {{"Type", chest.Type}}});
    }
    // The loop ends before Epic, so Epic and higher rarities may have any weight. It relies on the
    // enum listing rarities from low to high. Without a RoyalS row, this rule is skipped.
    if (auto* special = Base::Chest.Find(ChestType::RoyalS))
        for (int rarity = 0; rarity < int(RarityEquipment::Epic); rarity++)
            fit.Expect(special->Rarity[rarity] == 0, {"Chest", "Rarity", {{"Type", special->Type}}},
                       "it is promised to be epic, but can be less");
    // This must agree with GetHeroChestOdds, which gives every tenth opening its own row: 50 % 10
    // is 0, so opening 50 uses row 50 / 10 = 5.
    constexpr int rowOfLastOpening = 5;  // the fiftieth
    if (auto* last = Base::HeroChest.Find(rowOfLastOpening))
        fit.Expect(last->HeroRarity == 1, {"HeroChest", "HeroRarity", {{"Id", last->Id}}},
                   "the last opening of a round is promised to be a hero");
    for (auto& banner : Base::SBanner) {
        std::string whose = "the banner of hero " + std::to_string(banner.Id);
        // A banner needs both kinds of pieces for each slot with a weight, so the same weights are
        // tested twice. A slot that has only droppable pieces fails the second test.
        FitSlots(fit, banner.EquipmentType, Base::Pieces::Random, whose);
        FitSlots(fit, banner.EquipmentType, Base::Pieces::Special, whose);
        FitFractions(fit, banner.Rarity, {"SBanner", "Rarity", {{"Id", banner.Id}}});
    }
}

void FitWeapons(ConsistencyCheck& fit) {
    for (auto weapon : GetEnumValues<AbilityType>()) {
        // Smaller enum values are abilities that do not belong to a weapon, and they would give a
        // negative piece ID below.
        if (int(weapon) < Constant::WeaponAbilityMin) continue;
        // Reverses the rule that a weapon's ability index is an offset plus its Id. With an offset
        // of 1100, ability 1103 belongs to piece 3. The error location repeats the subtraction
        // because `piece` may be null.
        auto* piece = Base::Equipment.Find(int(weapon) - Constant::WeaponAbilityMin);
        fit.Expect(piece && piece->Type == EquipmentType::MainWeapon,
                   {"Equipment", "Type", {{"Id", int(weapon) - Constant::WeaponAbilityMin}}},
                   "there is no weapon for " + NameOf(weapon));
        fit.Expect(Base::Ability.Find(int(weapon)), "Ability", "needs the weapon's ability " + NameOf(weapon));
    }
}

// A line that lifts abilities names them in the place of amounts.
void FitBonusLines(ConsistencyCheck& fit, const EquipmentEntity& piece, int tier) {
    for (auto& line : piece.Bonus(tier)) {
        // The values of other stats are amounts, so looking them up as ability IDs would report
        // false errors. For an Ability line with the values 3 and 7, both IDs need a row.
        if (line.Type != Stat::Ability) continue;
        for (int ability : line.Value)
            fit.Expect(Base::EquipmentAbilityBonusTable.Find(ability),
                       {"Equipment", "Bonus" + std::to_string(tier + 1), {{"Id", piece.Id}}},
                       "EquipmentAbilityBonus has no ability " + std::to_string(ability));
    }
}

// Of all that lifts abilities in a battle, gear knows these two.
void FitBonuses(ConsistencyCheck& fit) {
    for (auto& row : Base::EquipmentAbilityBonusTable)
        fit.Expect(row.Bonus.Type == AbilityUp::Dmg || row.Bonus.Type == AbilityUp::Cooldown,
                   {"EquipmentAbilityBonus", "Bonus", {{"IdAbility", row.IdAbility}}}, "would do nothing");
}

void FitSets(ConsistencyCheck& fit) {
    for (auto set : GetEnumValues<SetEquipmentType>()) {
        // The comparison below depends on order. Rows for 4, 2 and 6 pieces fail, and so does a
        // repeated row. A set without rows leaves the list empty and fails too.
        std::vector<int> pieces;
        if (auto* bonuses = Base::SetEquipment.Find(set))
            for (auto& bonus : *bonuses) pieces.push_back(bonus.Number);
        fit.Expect(pieces == std::vector{2, 4, 6}, {"SetEquipment", "Number", {{"Type", set}}},
                   NameOf(set) + " needs rows for 2, 4 and 6 pieces");
    }
}

void FitStars(ConsistencyCheck& fit) {
    for (auto& hero : Base::Hero)
        fit.Expect(int(hero.Stars.size()) == Base::UpgradeHero.size(), {"Hero", "Stars", {{"Id", hero.Id}}},
                   "needs as many as UpgradeHero has rows");
    // The currency table is keyed by the hero's current level, so it needs one row more than the
    // product. With 5 star rows and 10 levels per star, 50 rows fail and 51 pass.
    fit.Expect(Base::HeroUpgradeCurrency.size() > LevelsPerStar * Base::UpgradeHero.size(), "UpgradeHeroCurrency",
               "has too few levels to reach the last star");
}

void FitArtifacts(ConsistencyCheck& fit) {
    for (auto& artifact : Base::Artifact) {
        std::vector<ErrorLocation::Cell> row{{"Id", artifact.Id}};
        // Like the RoyalS rule, this comparison depends on the order of the rarity enum.
        fit.Expect(artifact.Rarity <= RarityEquipment::Epic, {"Artifact", "Rarity", row}, "is beyond Epic");
        fit.Expect(artifact.BuffType != ArtifactBuffType::LegendAbilityChance, {"Artifact", "ArtifactBuffType", row},
                   "would do nothing");
    }
}
}  // namespace

void CheckProgressionTables(ConsistencyCheck& fit) {
    FitDraws(fit);
    FitWeapons(fit);
    FitBonuses(fit);
    // Tiers are counted from 0 here, as EquipmentEntity::Bonus expects. The error location adds 1
    // to get the column name, so tier 0 is reported as Bonus1.
    for (auto& piece : Base::Equipment)
        for (int tier = 0; tier < EquipmentEntity::Tiers; tier++) FitBonusLines(fit, piece, tier);
    FitSets(fit);
    FitStars(fit);
    FitArtifacts(fit);
}
