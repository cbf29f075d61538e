// What the buttons of the equipment panel do.
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "save/MissionManager.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/progression/UIRevert.h"
#include "ui/progression/gear/UIInforEquipment.h"

void EquipmentPanel::Upgrade() {
    if (!GetEquipment().CanUpgrade()) {
        ShowToast("You don't have enough resources");
        return;
    }
    Sound::Play("UICommon/equipment_upgrade");
    upgradeEffect->Play();
    BuyNextLevel();
    ShowUpgradeState(Transition::Animated);
    constexpr float growth = .15f;  // fraction of the normal size
    Pulse(equipment->Owner(), growth);
    Pulse(mainStat->Owner(), growth);
}

void EquipmentPanel::BuyNextLevel() {
    EquipmentSave& piece = GetEquipment();
    const EquipmentSave::Price price = piece.GetUpgradePrice();
    Pay({CurrencyType::Coin, price.Coins});
    Save::User.SubtractFragment(piece.Type(), price.Fragments);
    piece.Upgrade();
    Save::Hero.UpdatePower();
    Save::General.UpEquip();  // counts the upgrade for the statistics
    MissionManager::AddUpgradeEquipmentMission(piece.Level);
    Save::Hero.Save();
    On::UpgradeEquip.Post(piece.Type());
}

void EquipmentPanel::Equip() {
    Save::Hero.Equip(GetEquipment().Type(), id);
    FirebaseManager::OnEquip(id);
    SaveGameAndClose();
}

void EquipmentPanel::UnEquip() {
    Save::Hero.UnEquip(GetEquipment().Type());
    SaveGameAndClose();
}

void EquipmentPanel::SaveGameAndClose() {
    Save::Hero.UpdatePower();
    On::AoREquip.Post();  // the hero has put on or removed equipment
    Save::Hero.Save();
    Hide();
}

void EquipmentPanel::Revert() {
    GetPanel<UIResetEquipment>().Show(id);
    CloseWithoutToast();  // a toast would cover the panel that has just opened
}

// The next functions are called when the player taps a disabled button. They say why the button is disabled.
void EquipmentPanel::Max() { ShowToast("Maximum upgrade"); }
void EquipmentPanel::Equiped() { ShowToast("This is already worn"); }
void EquipmentPanel::RevertOffOnClicked() { ShowToast("No_Revert_Available"); }
