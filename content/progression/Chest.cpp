#include "content/progression/Chest.h"

namespace Base {
Table<ChestType, ChestEntity> Chest{"Chest", &ChestEntity::Type, DuplicateKeys::AreIgnored};
Table<int, HeroChestEntity> HeroChest{"HeroChest", &HeroChestEntity::Id};

const HeroChestEntity& GetHeroChestOdds(int openingCount) {
    constexpr int openingsPerRow =
        10;  // rows 1, 2 and so on are for the 10th, the 20th and so on; row 0 is for all others
    const bool hasOwnRow = openingCount % openingsPerRow == 0;
    return HeroChest[hasOwnRow ? openingCount / openingsPerRow : 0];
}
}  // namespace Base
