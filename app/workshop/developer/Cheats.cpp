/*
 * Collects the cheats of the groups whose screens are open, and runs one of them by its name.
 */
#include "app/workshop/developer/Cheats.h"

#include <algorithm>

#include "save/DatasaveManager.h"

std::vector<const Cheat*> GetAvailableCheats() {
    std::vector<const Cheat*> cheats;
    for (const CheatGroup* group :
         {&MenuCheats, &DiamondBarCheats, &WheelOfFortuneCheats, &LuckySpinCheats, &DuelCheats}) {
        if (!group->IsScreenOpen()) continue;
        // The pointers refer to the global groups, so they outlive this function.
        for (const Cheat& cheat : group->Cheats) cheats.push_back(&cheat);
    }
    return cheats;
}

bool RunCheat(const std::string& name, int enteredNumber) {
    const std::vector<const Cheat*> cheats = GetAvailableCheats();
    // If two open groups share a name, the first one wins.
    const auto cheat = std::ranges::find(cheats, name, &Cheat::Name);
    if (cheat == cheats.end()) return false;
    (*cheat)->Run(enteredNumber);
    DatasaveManager::Save();
    return true;
}
