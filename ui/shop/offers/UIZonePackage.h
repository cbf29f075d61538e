#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// Pages through the packs that won zones have put on sale.
class UIZonePackage : public Component {
public:
    Image *imgBg = nullptr, *imgZone = nullptr;
    Text *tmpTitle = nullptr, *txtPrice = nullptr, *txtCost = nullptr, *txtXValue = nullptr;
    Object *next = nullptr, *prev = nullptr, *lootContent = nullptr;
    FIELDS(imgBg, imgZone, tmpTitle, txtPrice, txtCost, txtXValue, next, prev, lootContent)
    ACTIONS(NextClick, PrevClick, BuyClick)

    // Offers the packs of these zones, the last one first. Without any it is not shown.
    void SetData(std::vector<int> zonesOnSale);
    void NextClick() { ShowPage(index + 1); }
    void PrevClick() { ShowPage(index - 1); }
    void BuyClick();

private:
    void ShowPage(int page);

    std::vector<int> zones;
    int index = 0;
};
