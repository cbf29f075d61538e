#pragma once
#include "content/Constant.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"

// The name of a rarity in the player's language and in its colour.
inline std::string GetColoredRarityName(RarityEquipment rarity) {
    return TextMeshUtility::ChangeColor(Tr(NameOf(rarity)), Constant::RarityToHexColor.at(rarity));
}
