#pragma once
#include "engine/device/Language.h"
#include "save/Loot.h"

// Returns the name of a hero that can be won, or of the item that replaces the hero if the player already has enough
// copies.
inline std::string GetHeroRewardName(int heroId) {
    return Utils::IsAlreadyOwned({LootType::Hero, heroId}) ? Tr("Super key")
                                                           : Tr("Hero_Name/" + std::to_string(heroId));
}
