#pragma once
#include "content/Receive.h"
#include "engine/screen/Image.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"
#include "panels/RecordView.h"

// The data for the card of a hero or pet.
struct CollectionEntry {
    int Id = 0;
    std::string Picture;
    std::optional<ReceiveData> UnlockMethod;  // how players can get the hero or pet; nullopt = owned from the start
    bool IsOwned = false, IsNew = false;
    bool IsChosen = false;              // selected for battle
    int Level = 0;                      // only for owned pets; counts from 1
    bool HasStars = false;              // true for owned heroes
    int StarCount = 0;                  // only for owned heroes
    int Copies = 0, CopiesForStar = 0;  // `CopiesForStar` is 0 if the hero has all stars
};

// The card of a hero or pet.
class UICollectionItem : public Component {
public:
    Image* img = nullptr;
    Object *objLock = nullptr, *objSelect = nullptr, *objTick = nullptr, *objNew = nullptr;
    Object* objStar = nullptr;  // a hero's stars and copies
    Text *txtStar = nullptr, *txtFragment = nullptr;
    ProgressBar* imgFragment = nullptr;
    Text* txtRank = nullptr;  // a pet's level
    FIELDS(img, objLock, objSelect, objTick, objNew, objStar, txtStar, txtFragment, imgFragment, txtRank)
    ACTIONS(OnClick)

    void ShowEntry(const CollectionEntry& entry, bool isHighlighted);
    void OnClick();

private:
    void ShowStatusIcons(const CollectionEntry& entry);
    void ShowLevel(int level);
    void ShowStarsAndCopies(const CollectionEntry& entry);

    int id = 0;
};

// Base class for the hero page and the pet page. Each hero or pet is an entry. The page lists all entries and shows the
// details of the viewed entry. A button buys, selects or upgrades the viewed entry.
class UICollection : public RecordView<> {
public:
    Object* content = nullptr;  // contains the cards
    const Template* prbItem = nullptr;
    Text *txtName = nullptr, *txtLevel = nullptr;
    Object* objSkill = nullptr;
    Text *txtNameSkill = nullptr, *txtDescSkill = nullptr;
    Image* imgSkill = nullptr;
    Object* buttons = nullptr;
    Object *btnSelect = nullptr, *btnBuy = nullptr, *btnPurchase = nullptr, *btnUpgrade = nullptr, *btnMax = nullptr;
    // Buttons and texts that lead to another screen, where the player can get the hero or pet.
    Object* btnDaily = nullptr;
    Text *btnShop = nullptr, *txtDaily = nullptr;
    Text *txtBuy = nullptr, *txtPurchase = nullptr, *txtUpgrade = nullptr;
    Image *imgBuy = nullptr, *imgUpgrade = nullptr;
    Particles* effUpgrade = nullptr;
    FIELDS(content, prbItem, txtName, txtLevel, objSkill, txtNameSkill, txtDescSkill, imgSkill, buttons, btnSelect,
           btnBuy, btnPurchase, btnUpgrade, btnMax, btnDaily, btnShop, txtDaily, txtBuy, txtPurchase, txtUpgrade,
           imgBuy, imgUpgrade, effUpgrade)
    ACTIONS(Choose, Buy, Purchase, Daily, Shop, Max)

    // Shows the details of an entry.
    void ShowEntry(int entryId);
    // Selects the viewed entry for battle.
    void Choose();
    void Buy();
    // Buys the viewed entry for real money.
    void Purchase();
    // Opens the check-in calendar.
    void Daily();
    // Opens the screen on which the player can get the viewed entry.
    virtual void GoToSource();
    void Shop() { GoToSource(); }
    // Tells the player that the hero or pet has reached the maximum level.
    void Max();

protected:
    virtual std::vector<CollectionEntry> GetEntries() const { return {}; }
    // Shows details that only heroes or only pets have.
    virtual void ShowDetails() {}
    // Returns the button that upgrades the viewed entry, or `btnMax` if there is no further upgrade.
    virtual const Object& GetUpgradeButton() const { return *btnMax; }
    // Shows the price of the next upgrade, if there is one, on the button that GetUpgradeButton() returns.
    virtual void ShowUpgradePrice() {}
    virtual void SelectDisplayedEntryForBattle() {}
    virtual void UnlockDisplayedEntry() {}       // called after a payment with an in-game currency
    virtual void OnDisplayedEntryPurchased() {}  // called after a payment with real money
    virtual void MarkDisplayedEntryAsSeen() {}   // resets `IsNew`

    void OnWake() override;
    void OnEnable() override;
    void Redraw() override;
    // Called when a hero or pet was selected for battle, on any screen.
    void OnSelectedForBattle(int entryId);
    // Makes a button green and shows its dot if `isReady` is true. Otherwise, makes the button grey.
    static void SetButtonReady(Object& button, Object& notificationDot, bool isReady);
    // Shows a price and the icon of its currency.
    static void ShowPrice(Text& priceText, Image& currencyIcon, const CurrencyData& price);
    CollectionEntry GetDisplayedEntry() const;
    void ShowSkill(const std::string& nameKey, const std::string& descriptionKey, const std::string& picture);
    // Updates the hero's power, saves the game and shows the gain since `previousPower`.
    void SaveGameAndShowPowerGain(uint64_t previousPower);
    // Calls SaveGameAndShowPowerGain() and plays upgrade effects.
    void SaveGameAndPlayUpgradeEffects(uint64_t previousPower);

    int displayedId = 0;

private:
    const Template& CardTemplate() const { return *prbItem; }
    // Returns the ID of the entry that is selected for battle, or of the first entry if none is selected.
    int GetInitialEntryId() const;
    void ShowCards();
    void ShowActionButton(const CollectionEntry& entry);
    // Called when the goods of a purchase for real money were granted. Reacts only if the player is viewing the
    // purchased entry.
    void OnPurchaseRewarded(const std::string& productId);
    // Returns the button for the next action with an entry: to upgrade, select or get it. Returns nullptr if no action
    // is available.
    const Object* FindActionButton(const CollectionEntry& entry) const;
    const Object& GetUnlockButton(ReceiveType unlockType) const;
    // Shows the price of a hero or pet, or the day on which the player gets it, on the button that unlocks it.
    void ShowUnlockPrice(const ReceiveData& unlockMethod);
    void PlayUpgradeEffect(const std::string& sound);
};
