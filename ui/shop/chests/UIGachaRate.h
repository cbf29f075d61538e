#pragma once
#include "content/progression/Banner.h"
#include "content/progression/Chest.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// A type of reward and its probability.
class UIGachaRateItem : public Component {
public:
    Image* imgRarity = nullptr;
    Text *txtDesc = nullptr, *txtRate = nullptr;
    FIELDS(imgRarity, txtDesc, txtRate)

    // `rate` is a fraction from 0 to 1.
    void SetRate(float rate);
};

// Shows the drop rates of a chest or the banner. The rates come from the same tables as the draws.
class UIGachaRate : public UIBackableView {
public:
    Object* scrollContent = nullptr;
    const Template* gachaRateItemPrefab = nullptr;
    UIGachaRateItem* gachaRateItemHero = nullptr;  // visible only for the banner
    Text* txtNote = nullptr;                       // explains how guaranteed rewards affect the rates
    FIELDS_AFTER(UIBackableView, scrollContent, gachaRateItemPrefab, gachaRateItemHero, txtNote)

    // Opens the panel for a chest type. The list is empty unless the type is Silver, Royal or BannerS.
    void ShowDropRates(ChestType chestType);

private:
    void ClearDropRates();
    // Shows the rates of all rarities whose rate is not 0.
    void ShowRarityDropRates(const Weights& rarityRates);
    void ShowChestDropRates(const ChestEntity& chest);
    void ShowBannerDropRates(const SBannerEntity& banner);
    void ShowHeroDropRate(const SBannerEntity& banner);
};
