#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "save/store/GrowthPacks.h"

// Displays the number of zones that a row of the growth pack requires, on the line that connects all rows.
class UIGrowthPackProgress : public Component {
public:
    Text* zoneTMP = nullptr;
    Image* zoneHolderImg = nullptr;
    Object *top = nullptr, *topProgressImg = nullptr, *botProgressImg = nullptr;
    FIELDS(zoneTMP, zoneHolderImg, top, topProgressImg, botProgressImg)

    void UpdateProgress(const GrowthPackEntity& row, bool isUnlocked);
};
