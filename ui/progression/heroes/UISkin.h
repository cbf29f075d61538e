#pragma once
#include "content/Stats.h"
#include "engine/screen/ProgressBar.h"
#include "ui/progression/heroes/UICollection.h"

class SkinSave;

// The bonus of one star of a hero.
class UIStarItem : public Component {
public:
    Image* imgIcon = nullptr;
    Text* txtStat = nullptr;
    FIELDS(imgIcon, txtStat)

    void Set(const StarData& star, bool isReached);
    // Returns a text such as "Damage +10%".
    static std::string GetBonusText(const StarData& star);
};

// The page of the heroes. Levels cost coins. After every ten levels, the hero needs a star, which also costs copies of
// the hero.
class UISkin : public UICollection {
public:
    Text *txtHp = nullptr, *txtDmg = nullptr;
    Object* starContent = nullptr;
    const Template* starPrb = nullptr;
    ProgressBar* uiSliderProgressFragment = nullptr;  // copies for the next star
    Text* txtFragment = nullptr;
    Object* btnUpgradeCoin = nullptr;
    Text* txtUpgradeCurrency = nullptr;
    // Notification dots on the buttons that buy the next star and the next level.
    Object *objNoti = nullptr, *objNotiUpgradeCoin = nullptr;
    Object* fragmentProgressGO = nullptr;
    Text* btnComingSoon = nullptr;        // tells where to get a hero that is only available in chests
    Object* uiUpgradeHeroStar = nullptr;  // row of star icons
    const Template* starPrefab = nullptr;
    FIELDS_AFTER(UICollection, txtHp, txtDmg, starContent, starPrb, uiSliderProgressFragment, txtFragment,
                 btnUpgradeCoin, txtUpgradeCurrency, objNoti, objNotiUpgradeCoin, fragmentProgressGO, btnComingSoon,
                 uiUpgradeHeroStar, starPrefab)
    ACTIONS(Upgrade, UpgradeByCoin)

    // Buys the next star. If the player has too few copies of the hero, shows where to get them instead.
    void BuyStar();
    void Upgrade() { BuyStar(); }
    void BuyLevel();
    void UpgradeByCoin() { BuyLevel(); }
    // Opens the event whose pass contains the hero. If there is none, opens the shop's banner or the chests. If the
    // event is locked or over, shows a toast instead.
    void Shop() override;

protected:
    void OnWake() override;
    std::vector<CollectionEntry> GetEntries() const override;
    void ShowDetails() override;
    Object* GetUpgradeButton() const override;
    void UpdateUpgradePrice() override;
    void SelectDisplayedEntryForBattle() override;
    void UnlockDisplayedEntry() override;
    void OnDisplayedEntryPurchased() override { Choose(); }
    void MarkDisplayedEntryAsSeen() override;

private:
    void ShowSkillOfHero();
    void ShowWhereToGetHero();
    void ShowLevel(int level);
    void ShowStars(int reachedStarCount);
    void ShowCopies(const SkinSave& progress);
    // Returns the viewed hero. Requires that the player owns the hero.
    SkinSave& GetDisplayedHeroSave() const;
    Object* StarButton() const { return btnUpgrade; }
    Object* LevelButton() const { return btnUpgradeCoin; }
    void ShowStarPrice(const SkinSave& heroSave);
    void ShowLevelPrice(const SkinSave& heroSave);
    // Counts and saves an upgrade, and shows how much power the player has gained.
    void CompleteUpgrade();
    void PulseStar(int starIndex);
};
