#pragma once
#include "engine/view/Particles.h"
#include "panels/UIView.h"
#include "panels/dialogs/UIPower.h"
#include "ui/battle/choice/UIAbility.h"
#include "ui/progression/gear/UIEquipmentItem.h"
#include "ui/progression/gear/UIStatItem.h"

// A piece of the player's gear in full: what it gives, its set, and what its next level costs. Here it is put on, taken
// off and made better.
class UIInforEquipment : public UIBackableView {
public:
    Text *txtName = nullptr, *txtRarity = nullptr;
    UIEquipmentItem* equipment = nullptr;
    UIPower* power = nullptr;
    UIStatItem* mainStat = nullptr;
    std::vector<UIStatItem*> bonus;
    UIAbility* ability = nullptr;
    Object* SetLocked = nullptr;  // only epic pieces count for their set
    UISetInforEquipment* SetInfor = nullptr;
    Object* cost = nullptr;
    Text *txtCoin = nullptr, *txtFragment = nullptr;
    Image* iconFragment = nullptr;
    Object *objEquip = nullptr, *objUnEquip = nullptr, *objWorn = nullptr;
    Object *objUpgrade = nullptr, *objUpgradeLock = nullptr, *objMax = nullptr;
    Object *objRevert = nullptr, *objRevertLock = nullptr;
    Particles* upgradeEffect = nullptr;
    FIELDS_AFTER(UIBackableView, txtName, txtRarity, equipment, power, mainStat, bonus, ability, SetLocked, SetInfor,
                 cost, txtCoin, txtFragment, iconFragment, objEquip, objUnEquip, objWorn, objUpgrade, objUpgradeLock,
                 objMax, objRevert, objRevertLock, upgradeEffect)
    ACTIONS(Equip, UnEquip, Upgrade, Max, Equiped, Revert, RevertOffOnClicked)

    using UIBackableView::Show;
    void Show(int equipmentId);
    void Hide() override;
    void Equip();
    void UnEquip();
    // One level more, for coins and fragments of its slot.
    void Upgrade();
    // To the panel that takes all levels back.
    void Revert();
    // These say why there is nothing to do.
    void Max();
    void Equiped();
    void RevertOffOnClicked();

private:
    void OnWake() override;
    // What could not be paid for may be possible now.
    void OnChangeCurrency(CurrencyType type);
    void OnChangeFragment();
    EquipmentSave& GetPiece() const { return Save::Equipment.Dictionary.at(id); }
    void ShowStats();
    void ShowCost(bool animated);
    void SaveAndClose();

    int id = -1;
    uint64_t powerHero = 0;  // as it was when the panel opened
};
