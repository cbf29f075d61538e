#pragma once
#include "panels/UIView.h"
#include "ui/progression/gear/UIEquipmentItem.h"

// Resets all levels of an item for a price in diamonds. Refunds all fragments and a part of the coins.
class UIRevert : public UIBackableView {
public:
    Object* refund = nullptr;
    Text *tmpRevertDesc = nullptr, *tmpRevertPrice = nullptr;
    // Translation keys of the description and the confirmation.
    std::string explains = "RevertEquipmentDesc", asks = "RevertEquipmentConfirm";
    FIELDS_AFTER(UIBackableView, refund, tmpRevertDesc, tmpRevertPrice, explains, asks)
    ACTIONS(ClickRevert)

    // Asks for confirmation. Then deducts the price and resets the levels.
    void ClickRevert();

protected:
    struct ResetTerms {
        uint64_t SpentCoins = 0;     // total cost of the levels
        float RefundedFraction = 0;  // fraction of the coins, from 0 to 1; the refund is rounded to tenths
        FragmentData RefundedFragments;
        uint64_t Price = 0;  // diamonds
    };
    // Shows the price and the refund, and stores them for the case that the player accepts.
    void OfferLevelReset(const ResetTerms& terms);
    virtual void ResetLevels() {}
    // Called after the levels were reset and the hero's power was updated. Notifies other screens.
    virtual void NotifyLevelsReset() {}

private:
    void PayAndResetLevels();

    std::vector<LootData> refundedItems;
    uint64_t resetPrice = 0;  // diamonds
};

class UIResetEquipment : public UIRevert {
public:
    UIEquipmentItem *sourceEquipment = nullptr, *resultEquipment = nullptr;  // the piece before and after the reset
    FIELDS_AFTER(UIRevert, sourceEquipment, resultEquipment)

    using UIBackableView::Show;
    void Show(int equipmentId);

protected:
    void ResetLevels() override;
    void NotifyLevelsReset() override;

private:
    void ShowBeforeAndAfterReset(const EquipmentSave& equipment);

    int id = -1;
};

class UIRevertPet : public UIRevert {
public:
    Image *sourcePet = nullptr, *resultPet = nullptr;
    Text* txtLevel = nullptr;  // current level
    FIELDS_AFTER(UIRevert, sourcePet, resultPet, txtLevel)

    using UIBackableView::Show;
    void Show(int petId);

protected:
    void ResetLevels() override;
    void NotifyLevelsReset() override;

private:
    int id = -1;
};
