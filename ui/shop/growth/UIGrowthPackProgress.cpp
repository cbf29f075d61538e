#include "ui/shop/growth/UIGrowthPackProgress.h"

#include "engine/base/Format.h"

void UIGrowthPackProgress::UpdateProgress(const GrowthPackEntity& row, bool isUnlocked) {
    const bool isFirstRow = row.Id == 0;
    zoneTMP->SetText(Format("{0:00}", row.Zone));
    zoneHolderImg->SetPicture(isUnlocked ? "GrowthPack/zone_on" : "GrowthPack/zone_off");
    top->SetActive(!isFirstRow);
    topProgressImg->SetActive(isUnlocked);
    botProgressImg->SetActive(isUnlocked);
}

COMPONENT(UIGrowthPackProgress);
