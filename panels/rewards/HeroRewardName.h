#pragma once
#include "engine/device/Language.h"
#include "save/Loot.h"

// The name of a hero who may be won, or of what comes in place of one whom the player has to the full.
inline std::string GetHeroRewardName(int heroId) {
    return Utils::IsAlreadyOwned({LootType::Hero, heroId}) ? Tr("Super key")
                                                           : Tr("Hero_Name/" + std::to_string(heroId));
}
