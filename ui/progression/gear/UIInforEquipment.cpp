// The details of a piece of equipment, and the buttons that equip, remove, upgrade and reset it.
#include "ui/progression/gear/UIInforEquipment.h"

#include "engine/device/Language.h"
#include "framework/Constant.h"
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
    const bool isAffordable = ownedAmount >= price;
    const std::string ownedText = MathExtension::Show(double(ownedAmount));
    const std::string priceText = MathExtension::Show(double(price));
    return TextMeshUtility::ChangeColor(ownedText, isAffordable ? white : red) + "/" + priceText;
}

std::vector<StatData> GetBonusStats(const EquipmentSave& piece) {
    std::vector<StatData> stats;
    for (int bonusIndex = 0; bonusIndex < int(piece.Bonus.size()); bonusIndex++)
        if (std::optional<StatData> stat = piece.GetBonusStat(bonusIndex)) stats.push_back(*stat);
    return stats;
}

bool ImprovesAbility(const StatData& bonus) { return bonus.Type == Stat::Ability; }

// Returns the ability that belongs to a piece of equipment. Main weapons have their own ability. All other pieces may
// have a bonus that improves an ability. Returns nullopt if there is neither.
std::optional<StatData> FindAbility(const EquipmentSave& piece) {
    const bool isMainWeapon = piece.Type() == EquipmentType::MainWeapon;
    if (isMainWeapon) return StatData{Stat::Ability, float(Constant::WeaponAbilityMin + piece.Index)};
    for (const StatData& stat : GetBonusStats(piece))
        if (ImprovesAbility(stat)) return stat;
    return std::nullopt;
}
}  // namespace

void UIInforEquipment::OnWake() {
    Listen(On::ChangeCurrency, &UIInforEquipment::OnChangeCurrency);
    Listen(On::ChangeFragment, &UIInforEquipment::OnFragmentsChanged);
}

void UIInforEquipment::OnChangeCurrency(CurrencyType type) {
    if (IsActive() && type == CurrencyType::Coin) ShowPowerAndUpgradePrice(Transition::Immediate);
}

void UIInforEquipment::OnFragmentsChanged() {
    if (IsActive()) ShowPowerAndUpgradePrice(Transition::Immediate);
}

void UIInforEquipment::Show(int equipmentId) {
    id = equipmentId;
    initialHeroPower = Save::Hero.Power;
    ShowNameAndType();
    UpdateEquipButtons();
    ShowAbility();
    ShowBonusStats();
    ShowEquipmentSet();
    ShowPowerAndUpgradePrice(Transition::Immediate);
    UIBackableView::Show();
    GetPanel<UIFixMenu>().AddRaycasterTop();  // shows the currencies above the panel
}

void UIInforEquipment::ShowNameAndType() {
    const EquipmentSave& piece = GetEquipment();
    txtName->SetText(Tr("Equipment_Name/" + std::to_string(piece.Index)));
    txtRarity->SetText(GetColoredRarityName(piece.Rarity));
    iconFragment->SetPicture("Fragment/Icon" + GetEnumName(piece.Type()));
}

void UIInforEquipment::UpdateEquipButtons() {
    const bool isWorn = GetEquipment().Equiped;
    objEquip->SetActive(!isWorn);
    objUnEquip->SetActive(isWorn);
    objWorn->SetActive(isWorn);
}

void UIInforEquipment::ShowAbility() {
    const EquipmentSave& piece = GetEquipment();
    const std::optional<StatData> shownAbility = FindAbility(piece);
    ability->Owner().SetActive(shownAbility.has_value());
    if (shownAbility) ability->Set(*shownAbility, *piece.FindTableRow());
}

// Shows a line for each stat that the piece can have. The lines of stats that need a higher rarity are locked. Bonuses
// for abilities have their own section instead of a line.
void UIInforEquipment::ShowBonusStats() {
    std::vector<StatData> unlockedStats = GetBonusStats(GetEquipment());
    const int abilityBonusCount = int(std::erase_if(unlockedStats, ImprovesAbility));
    const int possibleStatCount = int(bonus.size()) - abilityBonusCount;
    for (int i = 0; i < int(bonus.size()); i++) {
        UIStatItem& line = *bonus[i];
        const bool isUnlocked = i < int(unlockedStats.size());
        line.Owner().SetActive(i < possibleStatCount);
        if (isUnlocked) line.Set(unlockedStats[i]);
        else line.Lock();
    }
}

void UIInforEquipment::ShowEquipmentSet() {
    const EquipmentSave& piece = GetEquipment();
    const bool countsForSet = piece.Rarity >= RarityEquipment::Epic;
    equipment->uiSetEquipment->Owner().SetActive(false);  // the set has its own section
    SetLocked->SetActive(!countsForSet);
    SetInfor->Owner().SetActive(countsForSet);
    if (countsForSet) SetInfor->SetInformationSet(piece.FindTableRow()->SetEquipment);
}

void UIInforEquipment::ShowPowerAndUpgradePrice(Transition powerTransition) {
    ShowLevelAndPower(powerTransition);
    ShowUpgradePrice();
    UpdateLevelButtons();
}

void UIInforEquipment::ShowLevelAndPower(Transition powerTransition) {
    const EquipmentSave& piece = GetEquipment();
    const int powerGainIfWorn = Utils::EquipmentCompare(piece);
    equipment->Set(id);
    equipment->SetLevel(piece.Level + 1, piece.MaxLevel() + 1);
    power->Set(piece.Power, powerGainIfWorn, powerTransition == Transition::Animated);
    mainStat->Set(piece.GetMainStat());
}

void UIInforEquipment::ShowUpgradePrice() {
    const EquipmentSave& piece = GetEquipment();
    const EquipmentSave::Price price = piece.GetUpgradePrice();
    txtCoin->SetText(FormatPrice(Save::User.Currency[CurrencyType::Coin], price.Coins));
    txtFragment->SetText(FormatPrice(Save::User.Fragment[piece.Type()], price.Fragments));
}

void UIInforEquipment::UpdateLevelButtons() {
    const EquipmentSave& piece = GetEquipment();
    const bool isMaxLevel = piece.Level >= piece.MaxLevel();
    const bool hasLevels = piece.Level > 0;
    cost->SetActive(!isMaxLevel);
    objMax->SetActive(isMaxLevel);
    objUpgrade->SetActive(piece.CanUpgrade());
    objUpgradeLock->SetActive(!isMaxLevel && !piece.CanUpgrade());
    objRevert->SetActive(hasLevels);
    objRevertLock->SetActive(!hasLevels);
}

void UIInforEquipment::Hide() {
    const bool isShowingWornPiece = IsActive() && GetEquipment().Equiped;
    if (isShowingWornPiece) GetPanel<UIToast>().ShowPowerGain(initialHeroPower);
    CloseWithoutToast();
}

void UIInforEquipment::CloseWithoutToast() {
    GetPanel<UIFixMenu>().RemoveRaycasterTop();
    UIBackableView::Hide();
}

COMPONENT(UIInforEquipment, UIBackableView);
