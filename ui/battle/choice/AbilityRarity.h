#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"

// Shows the rarity of an ability with a frame, a glow and labels.
class AbilityRarity : public Component {
public:
    Image *imgRarity = nullptr, *imgLight = nullptr;
    Object* txtRarities = nullptr;         // contains one child per rarity, named after the rarity; optional
    Object* objLegendary = nullptr;        // shown for legendary abilities
    std::string Frames = "RarityAbility";  // folder of the frames, one for each rarity
    FIELDS(imgRarity, imgLight, txtRarities, objLegendary, Frames)

    void ShowRarityOf(const AbilityEntity& ability);
};
