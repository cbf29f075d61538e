// Decides what the player gets for random gear and random fragments.
#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/player/Equipments.h"

namespace {
// If the ID is the placeholder `AnyPiece`, sets it to the ID of a randomly drawn piece of gear.
void DrawEquipmentIfRandom(EquipmentData& equipment) {
    if (equipment.Id != AnyPiece) return;
    equipment.Id = MathExtension::Random(Base::GetDroppableEquipment(), GetPurchaseRandomStream())->Id;
}

void DrawEquipmentIfRandom(LootData& reward) {
    if (auto* equipment = std::get_if<EquipmentData>(&reward.Data)) DrawEquipmentIfRandom(*equipment);
    if (auto* ownedEquipment = std::get_if<EquipmentDataSuper>(&reward.Data)) DrawEquipmentIfRandom(*ownedEquipment);
}

// Returns the equipment slot of the fragments. If the slot is random, draws one of the slots up to `lastSlot`.
EquipmentType ChooseSlot(const FragmentData& fragments, EquipmentType lastSlot) {
    if (!fragments.Random) return fragments.Type;
    constexpr EquipmentType firstSlot = EquipmentType::MainWeapon;
    return EquipmentType(MathExtension::Random(int(firstSlot), int(lastSlot), GetPurchaseRandomStream()));
}

void AddFragment(std::vector<FragmentData>& fragmentsBySlot, EquipmentType slot) {
    auto existing = std::ranges::find(fragmentsBySlot, slot, &FragmentData::Type);
    if (existing != fragmentsBySlot.end()) existing->Amount++;
    else fragmentsBySlot.push_back({.Type = slot, .Amount = 1});
}

// Splits fragments into one entry for each equipment slot. Draws a random slot for each fragment if `Random` is set.
std::vector<FragmentData> SplitFragmentsBySlot(const FragmentData& fragments, EquipmentType lastSlot) {
    std::vector<FragmentData> fragmentsBySlot;
    for (int64_t i = 0; i < fragments.Amount; i++) AddFragment(fragmentsBySlot, ChooseSlot(fragments, lastSlot));
    return fragmentsBySlot;
}
}  // namespace

namespace Utils {

std::vector<LootData> RollRandomRewards(const std::vector<LootData>& rewards, EquipmentType lastFragmentSlot) {
    std::vector<LootData> finalRewards;
    std::vector<LootData> fragmentRewards;
    for (LootData reward : rewards) {
        if (auto* fragments = reward.AsFragment()) {
            std::ranges::copy(SplitFragmentsBySlot(*fragments, lastFragmentSlot), std::back_inserter(fragmentRewards));
        } else {
            DrawEquipmentIfRandom(reward);
            finalRewards.push_back(reward);
        }
    }
    std::ranges::copy(fragmentRewards, std::back_inserter(finalRewards));
    return finalRewards;
}

std::vector<LootData> RollRewardsWithoutDuplicates(const std::vector<LootData>& rewards) {
    return RollRandomRewards(ReplaceDuplicatesWithResources(rewards));
}

}  // namespace Utils
