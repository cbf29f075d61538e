#pragma once
#include "engine/view/Particles.h"
#include "panels/UIView.h"
#include "panels/dialogs/UIPower.h"
#include "ui/battle/choice/UIAbility.h"
#include "ui/progression/gear/UIEquipmentItem.h"
#include "ui/progression/gear/UIStatItem.h"

// Shows all details of a piece of equipment: its stats, its set and the price of the next level. The player can equip,
// remove, upgrade and reset the piece.
class UIInforEquipment : public UIBackableView {
public:
    Text *txtName = nullptr, *txtRarity = nullptr;
    UIEquipmentItem* equipment = nullptr;
    UIPower* power = nullptr;
    UIStatItem* mainStat = nullptr;
    std::vector<UIStatItem*> bonus;  // lines for the bonus stats
    UIAbility* ability = nullptr;
    // The section about the set of the piece. `SetLocked` replaces it for pieces below epic rarity, which do not count
    // for their set.
    UISetInforEquipment* SetInfor = nullptr;
    Object* SetLocked = nullptr;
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
    // If the hero wears the piece, also shows a toast with the power that the hero has gained since Show().
    void Hide() override;
    void Equip();
    void UnEquip();
    // Raises the level by one, for coins and fragments.
    void Upgrade();
    // Opens the panel that resets the levels.
    void Revert();
    // Called when the player taps a disabled button. Each function shows why its button is disabled.
    void Max();
    void Equiped();
    void RevertOffOnClicked();

private:
    void OnWake() override;
    // Updates the price when the player's currencies have changed.
    void OnChangeCurrency(CurrencyType type);
    void OnFragmentsChanged();
    EquipmentSave& GetEquipment() const { return Save::Equipment.Pieces().at(id); }
    void ShowNameAndType();
    void UpdateEquipButtons();
    void ShowAbility();
    void ShowBonusStats();
    void ShowEquipmentSet();
    enum class Transition { Immediate, Animated };
    // Shows everything that an upgrade changes: the level and what depends on it, the next price, and the buttons.
    void ShowUpgradeState(Transition powerTransition);
    // Shows the level, the power and the main stat.
    void ShowLevelAndPower(Transition powerTransition);
    void ShowUpgradePrice();
    void UpdateLevelButtons();
    void BuyNextLevel();
    void SaveGameAndClose();
    void CloseWithoutToast();

    int id = -1;
    uint64_t initialHeroPower = 0;  // hero's power when the panel was opened
};

// A clear name for the class. Screen files need the other one.
using EquipmentPanel = UIInforEquipment;
