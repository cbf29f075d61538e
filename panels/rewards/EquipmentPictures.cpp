#include "panels/rewards/EquipmentPictures.h"

std::string EquipmentPictures::GetFrame(RarityEquipment rarity) {
    std::string name = NameOf(rarity);
    if (std::isdigit(name.back())) name.pop_back();
    return "FrameEquipment/" + name;
}

std::string EquipmentPictures::GetRarityStepIcon(RarityEquipment rarity) {
    std::string name = NameOf(rarity);
    return std::isdigit(name.back()) ? "FrameEquipment/" + name : "";
}
