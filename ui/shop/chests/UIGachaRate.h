#pragma once
#include "content/progression/Chest.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// One kind of find, and how often it comes.
class UIGachaRateItem : public Component {
public:
    Image* imgRarity = nullptr;
    Text *txtDesc = nullptr, *txtRate = nullptr;
    FIELDS(imgRarity, txtDesc, txtRate)

    // From 0 to 1.
    void SetRate(float rate);
};

// The drop rates of a chest or of the banner, read from the rows that they are drawn by.
class UIGachaRate : public UIBackableView {
public:
    Object* scrollContent = nullptr;
    const Template* gachaRateItemPrefab = nullptr;
    UIGachaRateItem* gachaRateItemHero = nullptr;  // only for the banner
    Text* txtNote = nullptr;                       // how guarantees bear on the rates
    FIELDS_AFTER(UIBackableView, scrollContent, gachaRateItemPrefab, gachaRateItemHero, txtNote)

    // For Silver, Royal and BannerS; all others have no rows.
    void ShowFor(ChestType chestType);

private:
    void ShowRarities(const Weights& rarities);
    void ShowChest(const ChestEntity& chest);
    void ShowBanner(int heroId);
};
