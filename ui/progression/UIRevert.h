#pragma once
#include "panels/UIView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// Takes all levels of something back, for diamonds. Most of the coins and all fragments return.
class UIRevert : public UIBackableView {
public:
    Object* refund = nullptr;
    Text *tmpRevertDesc = nullptr, *tmpRevertPrice = nullptr;
    std::string explains = "RevertEquipmentDesc", asks = "RevertEquipmentConfirm";  // terms
    FIELDS_AFTER(UIBackableView, refund, tmpRevertDesc, tmpRevertPrice, explains, asks)
    ACTIONS(ClickRevert)

    // Asks once more.
    void ClickRevert();

protected:
    struct RefundTerms {
        uint64_t Coins = 0;  // that the levels have cost
        FragmentData Fragments;
        float CoinFraction = 0;  // of the coins that returns, rounded to whole tenths
        uint64_t Price = 0;
    };
    void ShowTerms(const RefundTerms& terms);
    virtual void ResetLevels() {}
    // Tells the other screens, once the hero's power is right again.
    virtual void PostChange() {}

private:
    void PayAndReset();

    std::vector<LootData> returned;
    uint64_t price = 0;
};

class UIResetEquipment : public UIRevert {
public:
    UIEquipmentItem *sourceEquipment = nullptr, *resultEquipment = nullptr;  // as it is, and as it will be
    FIELDS_AFTER(UIRevert, sourceEquipment, resultEquipment)

    using UIBackableView::Show;
    void Show(int equipmentId);

protected:
    void ResetLevels() override;
    void PostChange() override;

private:
    int id = -1;
};

class UIRevertPet : public UIRevert {
public:
    Image *sourcePet = nullptr, *resultPet = nullptr;
    Text* txtLevel = nullptr;  // that it has
    FIELDS_AFTER(UIRevert, sourcePet, resultPet, txtLevel)

    using UIBackableView::Show;
    void Show(int pet);

protected:
    void ResetLevels() override;
    void PostChange() override;

private:
    int id = -1;
};
