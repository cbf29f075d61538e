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
    ProgressBar* uiSliderProgressFragment = nullptr;
    Text* txtFragment = nullptr;
    Object* btnUpgradeCoin = nullptr;
    Text* txtUpgradeCurrency = nullptr;
    Object *objNoti = nullptr, *objNotiUpgradeCoin = nullptr;
    Object* fragmentProgressGO = nullptr;
    Text* btnComingSoon = nullptr;
    Object* uiUpgradeHeroStar = nullptr;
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
    void GoToSource() override;

protected:
    void OnWake() override;
    std::vector<CollectionEntry> GetEntries() const override;
    void ShowDetails() override;
    const Object& GetUpgradeButton() const override;
    void ShowUpgradePrice() override;
    void SelectDisplayedEntryForBattle() override;
    void UnlockDisplayedEntry() override;
    void OnDisplayedEntryPurchased() override { Choose(); }
    void MarkDisplayedEntryAsSeen() override;

private:
    // Clear names for the parts of the page.
    Text& ChestHint() const { return *btnComingSoon; }  // tells where to get a hero that is only available in chests
    Object& CopiesPanel() const { return *fragmentProgressGO; }  // copies of the hero for the next star
    ProgressBar& CopiesBar() const { return *uiSliderProgressFragment; }
    Text& CopiesText() const { return *txtFragment; }
    Object& StarIcons() const { return *uiUpgradeHeroStar; }  // a row of icons above the hero
    Object& StarList() const { return *starContent; }         // the stars with their bonuses
    Object& StarButton() const { return *btnUpgrade; }
    Text& StarPrice() const { return *txtUpgrade; }
    Object& StarButtonDot() const { return *objNoti; }
    Object& LevelButton() const { return *btnUpgradeCoin; }
    Text& LevelPrice() const { return *txtUpgradeCurrency; }
    Object& LevelButtonDot() const { return *objNotiUpgradeCoin; }

    void ShowSkillOfHero();
    void ShowWhereToGetHero();
    void ShowLevel(int level);
    void ShowStars(int reachedStarCount);
    void ShowCopies(const SkinSave& progress);
    // Returns the viewed hero. Requires that the player owns the hero.
    SkinSave& GetDisplayedHeroSave() const;
    void ShowStarPrice(const SkinSave& heroSave);
    void ShowLevelPrice(const SkinSave& heroSave);
    void CompleteUpgrade();
    void PulseStar(int starIndex);
};

// A clear name for the class. Screen files need the other one.
using HeroPage = UISkin;
