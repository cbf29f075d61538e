#pragma once
#include "content/Constant.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"

// Returns the translated name of a rarity, in the color of the rarity.
inline std::string GetColoredRarityName(RarityEquipment rarity) {
    return TextMeshUtility::ChangeColor(Tr(GetEnumName(rarity)), Constant::RarityToHexColor.at(rarity));
}
