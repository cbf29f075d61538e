// Fragments, which pay for upgrades of gear. Each slot of gear has its own fragments.
#include "engine/base/RandomStream.h"
#include "save/player/User.h"

void UserSave::IncreaseFragment(const FragmentData& fragmentsToAdd) {
    if (!fragmentsToAdd.Random) {
        IncreaseFragment(fragmentsToAdd.Type, int(fragmentsToAdd.Amount));
        return;
    }
    constexpr uint32_t gearSlotCount = 6;  // all equipment types except Pet
    std::map<EquipmentType, int> drawnFragments;
    for (int64_t i = 0; i < fragmentsToAdd.Amount; i++) {
        const auto slot = EquipmentType(GetPurchaseRandomStream().NextIntBelow(gearSlotCount));
        drawnFragments[slot]++;
    }
    for (auto& [slot, amount] : drawnFragments) IncreaseFragment(slot, amount);
}

void UserSave::IncreaseFragment(EquipmentType type, int fragmentsToAdd) {
    Fragment[type] += fragmentsToAdd;
    On::ChangeFragment.Post(type);
}

void UserSave::SubtractFragment(EquipmentType type, int fragmentsToSpend) {
    Fragment[type] = std::max(Fragment[type] - fragmentsToSpend, 0);
    On::ChangeFragment.Post(type);
}
