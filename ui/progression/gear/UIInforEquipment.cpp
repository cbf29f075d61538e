#include "ui/progression/gear/UIInforEquipment.h"

#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/MissionManager.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Stats.h"
#include "save/player/User.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/progression/UIRevert.h"

namespace {
// Formats an owned amount and a price, for example "12/5". The owned amount is red if it is less than the price.
std::string FormatPrice(uint64_t owned, uint64_t price) {
    return TextMeshUtility::ChangeColor(MathExtension::Show(double(owned)), owned < price ? "#FF0000" : "#FFFFFF") +
           "/" + MathExtension::Show(double(price));
}
}  // namespace

void UIInforEquipment::OnWake() {
    Listen(On::ChangeCurrency, &UIInforEquipment::OnChangeCurrency);
    Listen(On::ChangeFragment, &UIInforEquipment::OnFragmentsChanged);
}

void UIInforEquipment::OnChangeCurrency(CurrencyType type) {
    if (IsActive() && type == CurrencyType::Coin) ShowUpgradeCost();
}

void UIInforEquipment::OnFragmentsChanged() {
    if (IsActive()) ShowUpgradeCost();
}

void UIInforEquipment::Show(int piece) {
    id = piece;
    powerHero = Save::Hero.Power;
    RarityEquipment rarity = GetEquipment().Rarity;
    txtName->SetText(Tr("Equipment_Name/" + std::to_string(GetEquipment().Index)));
    txtRarity->SetText(GetColoredRarityName(rarity));
    iconFragment->SetPicture("Fragment/Icon" + GetEnumName(GetEquipment().Type()));
    equipment->uiSetEquipment->Owner().SetActive(false);
    objEquip->SetActive(!GetEquipment().Equiped);
    objUnEquip->SetActive(GetEquipment().Equiped);
    objWorn->SetActive(GetEquipment().Equiped);
    ShowStats();
    ShowUpgradeCost();
    UIBackableView::Show();
    GetPanel<UIFixMenu>().AddRaycasterTop();
}

void UIInforEquipment::ShowStats() {
    std::vector<StatData> stats, abilityBonuses;
    for (int i = 0; i < int(GetEquipment().Bonus.size()); i++) {
        auto stat = GetEquipment().GetBonusStat(i);
        if (!stat) continue;
        if (stat->Type == Stat::Ability) abilityBonuses.push_back(*stat);
        else stats.push_back(*stat);
    }
    // For a main weapon, shows its own ability. For other pieces, shows the ability that they improve.
    std::vector<StatData> abilityStats = abilityBonuses;
    if (GetEquipment().Type() == EquipmentType::MainWeapon)
        abilityStats = {{Stat::Ability, float(Constant::WeaponAbilityMin + GetEquipment().Index)}};
    ability->Owner().SetActive(!abilityStats.empty());
    if (!abilityStats.empty()) ability->Set(abilityStats[0], *GetEquipment().FindTableRow());
    // The rarity determines how many stats a piece has. The remaining lines are locked.
    for (size_t i = 0; i < bonus.size(); i++) {
        bonus[i]->Owner().SetActive(i + abilityBonuses.size() < bonus.size());
        if (i < stats.size()) bonus[i]->Set(stats[i]);
        else bonus[i]->Lock();
    }

    bool countsForSet = GetEquipment().Rarity >= RarityEquipment::Epic;
    SetLocked->SetActive(!countsForSet);
    SetInfor->Owner().SetActive(countsForSet);
    if (countsForSet) SetInfor->SetInformationSet(GetEquipment().FindTableRow()->SetEquipment);
}

void UIInforEquipment::ShowUpgradeCost(bool isAnimated) {
    const EquipmentSave& piece = GetEquipment();
    bool isMaxLevel = piece.Level >= piece.MaxLevel();
    auto price = piece.GetUpgradePrice();
    equipment->Set(id);
    equipment->SetLevel(piece.Level + 1, piece.MaxLevel() + 1);
    power->Set(piece.Power, Utils::EquipmentCompare(piece), isAnimated);
    mainStat->Set(piece.GetMainStat());
    cost->SetActive(!isMaxLevel);
    txtCoin->SetText(FormatPrice(Save::User.Currency[CurrencyType::Coin], price.Coins));
    txtFragment->SetText(FormatPrice(Save::User.Fragment[piece.Type()], price.Fragments));
    objMax->SetActive(isMaxLevel);
    objUpgrade->SetActive(piece.CanUpgrade());
    objUpgradeLock->SetActive(!isMaxLevel && !piece.CanUpgrade());
    objRevert->SetActive(piece.Level > 0);
    objRevertLock->SetActive(piece.Level == 0);
}

void UIInforEquipment::Upgrade() {
    EquipmentSave& piece = GetEquipment();
    if (!piece.CanUpgrade()) return ShowToast("You don't have enough resources");
    Sound::Play("UICommon/equipment_upgrade");
    upgradeEffect->Play();
    auto price = piece.GetUpgradePrice();
    Pay({CurrencyType::Coin, price.Coins});
    Save::User.SubtractFragment(piece.Type(), price.Fragments);
    piece.Upgrade();
    Save::Hero.Calculator();
    Save::General.UpEquip();
    MissionManager::AddUpgradeEquipmentMission(piece.Level);
    Save::Hero.Save();
    On::UpgradeEquip.Post(piece.Type());
    constexpr bool isAnimated = true;
    ShowUpgradeCost(isAnimated);
    for (Object* improved : {&equipment->Owner(), &mainStat->Owner()}) Pulse(*improved, .15f);
}

void UIInforEquipment::Equip() {
    Save::Hero.Equip(GetEquipment().Type(), id);
    FirebaseManager::OnEquip(id);
    SaveGameAndClose();
}

void UIInforEquipment::UnEquip() {
    Save::Hero.UnEquip(GetEquipment().Type());
    SaveGameAndClose();
}

void UIInforEquipment::SaveGameAndClose() {
    Save::Hero.Calculator();
    On::AoREquip.Post();
    Save::Hero.Save();
    Hide();
}

void UIInforEquipment::Revert() {
    GetPanel<UIResetEquipment>().Show(id);
    powerHero = Save::Hero.Power;  // otherwise, Hide() would show a toast that covers the next panel
    Hide();
}

void UIInforEquipment::Max() { ShowToast("Maximum upgrade"); }
void UIInforEquipment::Equiped() { ShowToast("This is already worn"); }
void UIInforEquipment::RevertOffOnClicked() { ShowToast("No_Revert_Available"); }

void UIInforEquipment::Hide() {
    if (IsActive() && GetEquipment().Equiped) GetPanel<UIToast>().ShowPowerGainSince(powerHero);
    GetPanel<UIFixMenu>().RemoveRaycasterTop();
    UIBackableView::Hide();
}

COMPONENT(UIInforEquipment, UIBackableView)
