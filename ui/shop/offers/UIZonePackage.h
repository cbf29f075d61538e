#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

struct ZonePackEntity;

// Shows the packs that are on sale for completed zones, one on each page.
class UIZonePackage : public Component {
public:
    Image *imgBg = nullptr, *imgZone = nullptr;
    Text *tmpTitle = nullptr, *txtPrice = nullptr, *txtCost = nullptr, *txtXValue = nullptr;
    Object *next = nullptr, *prev = nullptr, *lootContent = nullptr;
    FIELDS(imgBg, imgZone, tmpTitle, txtPrice, txtCost, txtXValue, next, prev, lootContent)
    ACTIONS(NextClick, PrevClick, BuyClick)

    // Sets the zones whose packs are on sale. If the zones have changed, opens the last page. Hides the component if
    // there are no zones.
    void SetData(std::vector<int> zonesOnSale);
    void NextClick() { ShowPage(index + 1); }
    void PrevClick() { ShowPage(index - 1); }
    void BuyClick();

private:
    void ShowPage(int newPage);
    void ShowPack(const ZonePackEntity& pack);
    void ShowPriceAndDiscount(const ZonePackEntity& pack);
    int GetLastPageIndex() const { return int(zones.size()) - 1; }

    std::vector<int> zones;
    int index = 0;  // index into `zones`
};
