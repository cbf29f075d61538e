#include "panels/rewards/EquipmentPictures.h"

std::string EquipmentPictures::GetFramePictureName(RarityEquipment rarity) {
    std::string name = GetEnumName(rarity);
    if (std::isdigit(name.back())) name.pop_back();
    return "FrameEquipment/" + name;
}

std::string EquipmentPictures::GetRaritySublevelIconName(RarityEquipment rarity) {
    std::string name = GetEnumName(rarity);
    return std::isdigit(name.back()) ? "FrameEquipment/" + name : "";
}
