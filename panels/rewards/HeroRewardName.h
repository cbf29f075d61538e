#pragma once
#include "engine/device/Language.h"
#include "save/Loot.h"

// Returns the translated name of a hero. If the player already has enough copies of the hero, returns the name of the
// super key that they receive instead.
inline std::string GetHeroRewardName(int heroId) {
    return Utils::IsDuplicateReward({LootType::Hero, heroId}) ? Tr("Super key")
                                                              : Tr("Hero_Name/" + std::to_string(heroId));
}
