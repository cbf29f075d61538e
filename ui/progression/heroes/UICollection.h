#pragma once
#include "content/Receive.h"
#include "engine/screen/Image.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"
#include "engine/world/Template.h"
#include "panels/RecordView.h"

// A hero or a pet, as its list shows it.
struct CollectionEntry {
    int Id = 0;
    std::string Picture;
    std::optional<ReceiveData> Cost;
    bool IsOwned = false, IsNew = false, IsChosen = false;
    int Rank = 0;                       // the stars or levels that it has
    bool HasStars = false;              // it is a hero who can rise
    int Copies = 0, CopiesForStar = 0;  // none for a hero who has them all
};

// Its card.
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

    void Set(const CollectionEntry& entry, bool isViewed);
    void OnClick();

private:
    int id = 0;
};

// What the views of heroes and pets share: the list of all there are, the one that the player looks at, and its single
// button, for what can be done with it next.
class UICollection : public RecordView<> {
public:
    Object* content = nullptr;  // the list
    const Template* prbItem = nullptr;
    Text *txtName = nullptr, *txtLevel = nullptr;
    Object* objSkill = nullptr;
    Text *txtNameSkill = nullptr, *txtDescSkill = nullptr;
    Image* imgSkill = nullptr;
    Object* buttons = nullptr;
    Object *btnSelect = nullptr, *btnBuy = nullptr, *btnPurchase = nullptr, *btnUpgrade = nullptr, *btnMax = nullptr;
    // They lead to where it comes from if it is not sold here.
    Object* btnDaily = nullptr;
    Text *btnShop = nullptr, *txtDaily = nullptr;
    Text *txtBuy = nullptr, *txtPurchase = nullptr, *txtUpgrade = nullptr;
    Image *imgBuy = nullptr, *imgUpgrade = nullptr;
    Particles* effUpgrade = nullptr;
    FIELDS(content, prbItem, txtName, txtLevel, objSkill, txtNameSkill, txtDescSkill, imgSkill, buttons, btnSelect,
           btnBuy, btnPurchase, btnUpgrade, btnMax, btnDaily, btnShop, txtDaily, txtBuy, txtPurchase, txtUpgrade,
           imgBuy, imgUpgrade, effUpgrade)
    ACTIONS(Choose, Buy, Purchase, Daily, Shop, Max)

    // Looks at one.
    void ShowEntry(int id);
    // It goes into battle from now on.
    void Choose();
    void Buy();
    // For money.
    void Purchase();
    // Opens the check-in calendar.
    void Daily();
    // Goes to the shop, for one that is not sold here.
    virtual void Shop();
    // Says that it cannot get any better.
    void Max();

protected:
    virtual std::vector<CollectionEntry> GetEntries() const { return {}; }
    // What only this kind tells of the one that is looked at.
    virtual void ShowDetails() {}
    // The button of a chosen one, with its price on it.
    virtual Object* GetUpgradeButton() { return btnMax; }
    virtual void SelectForBattle() {}  // into battle
    virtual void AddToOwned() {}       // it has been paid for
    virtual void OnPurchased() {}      // the store has given it
    virtual void MarkAsSeen() {}       // it is no longer new

    void OnWake() override;
    void OnEnable() override;
    void Redraw() override;
    // One goes into battle from now on, whoever has chosen it.
    void OnSelectedForBattle(int id);
    // Lets a button be green with a dot while it can be paid for, otherwise grey.
    static void SetButtonReady(Object& button, Object& dot, bool isReady);
    CollectionEntry GetViewedEntry() const;
    void ShowSkill(const std::string& name, const std::string& description, const std::string& picture);
    // After something that the hero has become stronger by: works out his power, keeps everything and tells it.
    void SaveAndShowPower(uint64_t previousPower);
    // The same with a flourish.
    void CelebrateUpgrade(uint64_t previousPower);

    int viewedId = 0;

private:
    // It is his. If he looks at it, that is as if he had just bought it, however long ago he ordered it.
    void OnPurchaseRewarded(const std::string& product);
    Object* GetActionButton(const CollectionEntry& entry);
    void PlayUpgradeEffect(const std::string& sound);
};

// Shows a price as every button does.
void ShowPrice(Text& text, Image& icon, const CurrencyData& price);
