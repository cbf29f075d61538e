// The panel with everything about a piece of equipment. This file shows its level, its power and the price of the next
// level. BonusesOfEquipment.cpp shows its bonuses, and EquipmentButtons.cpp contains what the buttons do. Screen files
// call this panel `UIInforEquipment`.
#include "ui/progression/gear/UIInforEquipment.h"

#include "engine/device/Language.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/RarityName.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "ui/menu/UIFixMenu.h"

namespace {
// Formats an owned amount and a price, for example "12/5". The owned amount is red if it is less than the price.
std::string FormatPrice(uint64_t ownedAmount, uint64_t price) {
    constexpr const char *red = "#FF0000", *white = "#FFFFFF";
    // Compares the exact amounts, not the formatted texts. An owned amount equal to the price is
    // enough: "5/5" is white, while the 4 in "4/5" is red.
    const bool isAffordable = ownedAmount >= price;
    const std::string ownedText = MathExtension::Show(double(ownedAmount));
    const std::string priceText = MathExtension::Show(double(price));
    return TextMeshUtility::ChangeColor(ownedText, isAffordable ? white : red) + "/" + priceText;
}
}  // namespace

void EquipmentPanel::OnWake() {
    Listen(On::ChangeCurrency, &EquipmentPanel::OnChangeCurrency);
    Listen(On::ChangeFragment, &EquipmentPanel::OnFragmentsChanged);
}

void EquipmentPanel::OnChangeCurrency(CurrencyType type) {
    // The panel keeps listening while it is closed. Before the first Show() the ID is still -1,
    // and looking up that piece would throw, so the handler must check IsActive() first.
    if (IsActive() && type == CurrencyType::Coin) ShowUpgradeState(Transition::Immediate);
}

void EquipmentPanel::OnFragmentsChanged() {
    if (IsActive()) ShowUpgradeState(Transition::Immediate);
}

void EquipmentPanel::Show(int equipmentId) {
    // Must be set first, because the functions below read the piece through GetEquipment().
    id = equipmentId;
    // Hide() passes this value to the toast, so the toast covers all changes made while the panel
    // was open, not just the last one.
    initialHeroPower = Save::Hero.Power;
    ShowNameAndType();
    UpdateEquipButtons();
    ShowAbility();
    ShowBonusStats();
    ShowEquipmentSet();
    ShowUpgradeState(Transition::Immediate);
    UIBackableView::Show();
    // CloseWithoutToast() reverses this, so each way of closing the panel has to go through it.
    GetPanel<UIFixMenu>().SetCurrencyCountersAbovePanels(true);
}

void EquipmentPanel::ShowNameAndType() {
    const EquipmentSave& piece = GetEquipment();
    txtName->SetText(Tr("Equipment_Name/" + std::to_string(piece.Index)));
    txtRarity->SetText(GetColoredRarityName(piece.Rarity));
    iconFragment->SetPicture("Fragment/Icon" + GetEnumName(piece.Type()));
}

void EquipmentPanel::UpdateEquipButtons() {
    const bool isWorn = GetEquipment().Equiped;
    objEquip->SetActive(!isWorn);
    objUnEquip->SetActive(isWorn);
    objWorn->SetActive(isWorn);
}

// Upgrade() asks for the animated transition. Opening the panel and changes of currency show the
// new power at once.
void EquipmentPanel::ShowUpgradeState(Transition powerTransition) {
    ShowLevelAndPower(powerTransition);
    ShowUpgradePrice();
    UpdateLevelButtons();
}

void EquipmentPanel::ShowLevelAndPower(Transition powerTransition) {
    const EquipmentSave& piece = GetEquipment();
    const int powerGainIfWorn = Utils::EquipmentCompare(piece);
    equipment->Set(id);
    // Must follow Set(), which writes the plain level into the same text. Both numbers are shown
    // from 1: level 4 with a maximum of 19 reads "Lv:5/20".
    equipment->SetLevel(piece.Level + 1, piece.MaxLevel() + 1);
    power->Set(piece.Power, powerGainIfWorn, powerTransition == Transition::Animated);
    mainStat->Set(piece.GetMainStat());
}

void EquipmentPanel::ShowUpgradePrice() {
    const EquipmentSave& piece = GetEquipment();
    const EquipmentSave::Price price = piece.GetUpgradePrice();
    txtCoin->SetText(FormatPrice(Save::User.Currency[CurrencyType::Coin], price.Coins));
    txtFragment->SetText(FormatPrice(Save::User.Fragment[piece.Type()], price.Fragments));
}

void EquipmentPanel::UpdateLevelButtons() {
    const EquipmentSave& piece = GetEquipment();
    const bool isMaxLevel = piece.Level >= piece.MaxLevel();
    const bool hasLevels = piece.Level > 0;
    // At the maximum level there is no next price, so objMax replaces the cost and the lock stays
    // hidden. Below the maximum, CanUpgrade() decides whether the upgrade button or its lock is
    // visible.
    cost->SetActive(!isMaxLevel);
    objMax->SetActive(isMaxLevel);
    objUpgrade->SetActive(piece.CanUpgrade());
    objUpgradeLock->SetActive(!isMaxLevel && !piece.CanUpgrade());
    // Resetting needs at least one bought level. Exactly one of these two buttons is visible.
    objRevert->SetActive(hasLevels);
    objRevertLock->SetActive(!hasLevels);
}

void EquipmentPanel::Hide() {
    // IsActive() is tested first, so a panel that was never opened does not look up the ID -1. The
    // test has to happen before the panel closes.
    const bool isShowingWornPiece = IsActive() && GetEquipment().Equiped;
    if (isShowingWornPiece) GetPanel<UIToast>().ShowPowerGain(initialHeroPower);
    CloseWithoutToast();
}

// Revert() calls this directly to skip the toast.
void EquipmentPanel::CloseWithoutToast() {
    GetPanel<UIFixMenu>().SetCurrencyCountersAbovePanels(false);
    // Names the base class on purpose: a plain Hide() would call the override above, which calls
    // this function again without end.
    UIBackableView::Hide();
}

COMPONENT(UIInforEquipment, UIBackableView);
