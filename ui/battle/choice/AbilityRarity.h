#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"

// Shows how rare an ability is: by its frame, a glow behind it, and labels.
class AbilityRarity : public Component {
public:
    Image *imgRarity = nullptr, *imgLight = nullptr;
    Object* txtRarities = nullptr;         // one child for each rarity; may be absent
    Object* objLegendary = nullptr;        // the rarest have a mark of their own
    std::string Frames = "RarityAbility";  // the atlas with one for each rarity
    FIELDS(imgRarity, imgLight, txtRarities, objLegendary, Frames)

    void Set(const AbilityEntity& ability);
};
