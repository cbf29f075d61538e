#pragma once
#include "content/progression/Chest.h"
#include "engine/view/Puppet.h"
#include "panels/UIView.h"
#include "save/player/User.h"
#include "ui/progression/UIEquipmentItem.h"

// Plays the opening of a chest. What comes out of it is the player's already.
class UIChest : public UIBackableView {
public:
    Puppet* sg = nullptr;
    Object *objOpen = nullptr, *objContinue = nullptr;
    Object *objContent = nullptr, *objDesc = nullptr, *burst = nullptr;
    UIEquipmentItem* equipment = nullptr;
    Text *txtName = nullptr, *txtRarity = nullptr;
    FIELDS_AFTER(UIBackableView, sg, objOpen, objContinue, objContent, objDesc, burst, equipment, txtName, txtRarity)
    ACTIONS(Open)

    using UIBackableView::Show;
    void Show(ChestType type, const EquipmentSave& piece);
    // The tap that it waits for.
    void Open();
    // Not before it has been opened.
    bool AndroidBackClick() override;

private:
    Routine Play();

    ChestType type = ChestType::None;
    RarityEquipment rarity = RarityEquipment::Common;
};

// A chest of the shop: opened with a key, or diamonds, or so many times a day for an ad.
class UIChestItem : public Component {
public:
    ChestType type = ChestType::Silver;
    Object *objKey = nullptr, *objGem = nullptr, *objFree = nullptr;
    Text *txtKey = nullptr, *txtGem = nullptr, *txtAds = nullptr, *txtDesc = nullptr, *txtBonus = nullptr;
    FIELDS(type, objKey, objGem, objFree, txtKey, txtGem, txtAds, txtDesc, txtBonus)
    ACTIONS(OnClick, OnAdClick)

    void OnClick();
    void OnAdClick();

protected:
    void OnWake() override { Listen(On::ChangeCurrency, &UIChestItem::OnChangeCurrency); }
    void OnEnable() override { RunWhileLive(Refresh(), Segment::Real); }

private:
    // Writes everything anew each second: free chests come back with time.
    Routine Refresh();
    void UpdateStatus();
    void OnChangeCurrency(CurrencyType) { UpdateStatus(); }
    CurrencyType Key() const { return type == ChestType::Silver ? CurrencyType::SilverKey : CurrencyType::GoldenKey; }
};

// The chest that may hold heroes: one opening or ten at once, for diamonds.
class UIHeroChestItem : public Component {
public:
    Text *hintOfferTMP = nullptr, *timerOfferTMP = nullptr, *openGem1XTMP = nullptr, *openGem10XTMP = nullptr;
    FIELDS(hintOfferTMP, timerOfferTMP, openGem1XTMP, openGem10XTMP)
    ACTIONS(Open)

    void Open(int times);

protected:
    void OnEnable() override { RunWhileLive(Refresh(), Segment::Real); }

private:
    Routine Refresh();
    void UpdateText();
};
