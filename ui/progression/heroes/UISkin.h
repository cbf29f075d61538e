#pragma once
#include "content/Stats.h"
#include "engine/screen/ProgressBar.h"
#include "ui/progression/heroes/UICollection.h"

// What one star of a hero gives.
class UIStarItem : public Component {
public:
    Image* imgIcon = nullptr;
    Text* txtStat = nullptr;
    FIELDS(imgIcon, txtStat)

    void Set(const StarData& star, bool isReached);
};

// The heroes. Ten levels cost coins, then a star is due, which also takes copies of the hero.
class UISkin : public UICollection {
public:
    Text *txtHp = nullptr, *txtDmg = nullptr;
    Object* starContent = nullptr;
    const Template* starPrb = nullptr;
    ProgressBar* uiSliderProgressFragment = nullptr;  // copies for the next star
    Text* txtFragment = nullptr;
    Object* btnUpgradeCoin = nullptr;
    Text* txtUpgradeCurrency = nullptr;
    Object *objNoti = nullptr, *objNotiUpgradeCoin = nullptr;  // on the buttons for a star and a level
    Object* fragmentProgressGO = nullptr;
    Text* btnComingSoon = nullptr;        // where he is who has no other way
    Object* uiUpgradeHeroStar = nullptr;  // the row of star icons
    const Template* starPrefab = nullptr;
    FIELDS_AFTER(UICollection, txtHp, txtDmg, starContent, starPrb, uiSliderProgressFragment, txtFragment,
                 btnUpgradeCoin, txtUpgradeCurrency, objNoti, objNotiUpgradeCoin, fragmentProgressGO, btnComingSoon,
                 uiUpgradeHeroStar, starPrefab)
    ACTIONS(Upgrade, UpgradeByCoin)

    // A star.
    void Upgrade();
    // A level.
    void UpgradeByCoin();
    // To the event whose pass brings him, or else to the chests or the banner. Says when an event returns that is over.
    void Shop() override;

protected:
    void OnWake() override;
    std::vector<CollectionEntry> GetEntries() const override;
    void ShowDetails() override;
    Object* GetUpgradeButton() override;
    void SelectForBattle() override;
    void AddToOwned() override;
    void OnPurchased() override { Choose(); }
    void MarkAsSeen() override;

private:
    void CountUpgrade();
};
