// Pop-ups that reset the levels of a piece of gear or a pet for diamonds. The player gets back the fragments and a
// share of the coins that the levels have cost.
#include "ui/progression/UIRevert.h"

#include <cmath>

#include "content/progression/Upgrade.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"

namespace {
struct UpgradeCost {
    uint64_t Coins = 0;
    int64_t Fragments = 0;
};

// Returns the total price of all levels of a pet.
UpgradeCost GetTotalPetUpgradeCost(int petLevel) {
    UpgradeCost total;
    for (int level = 1; level <= petLevel; level++) {
        total.Coins += Base::UpgradePet[level].Currency.Value;
        total.Fragments += Base::UpgradePet[level].Fragment;
    }
    return total;
}

double RoundToOneDecimal(double number) { return std::nearbyint(number * 10) / 10; }

// Without rounding, the result could be one coin too low, because the float .9 is slightly less than .9.
uint64_t CalculateRefund(uint64_t spentCoins, float refundedFraction) {
    return uint64_t(RoundToOneDecimal(refundedFraction) * double(spentCoins));
}
}  // namespace

void UIRevert::OfferLevelReset(const ResetTerms& terms) {
    const uint64_t refundedCoins = CalculateRefund(terms.SpentCoins, terms.RefundedFraction);
    refundedItems = {{CurrencyType::Coin, refundedCoins}, terms.RefundedFragments};
    resetPrice = terms.Price;
    UIRewardItem::ReplaceIcons(refundedItems, *refund);
    tmpRevertDesc->SetText(GetDescription(terms.RefundedFraction));
    tmpRevertPrice->SetText(std::to_string(resetPrice));
    Show();
}

std::string UIRevert::GetDescription(float refundedFraction) const {
    const float refundedPercentage = refundedFraction * 100;
    return Tr(explains, refundedPercentage);
}

void UIRevert::ClickRevert() {
    GetPanel<UIConfirm>().Ask(RedYesButton, "Warning", asks, [this] { PayAndResetLevels(); });
}

void UIRevert::PayAndResetLevels() {
    const bool isPaid = Pay({CurrencyType::Diamond, resetPrice});
    if (!isPaid) return;
    Hide();
    ResetLevels();
    Save::Hero.UpdatePower();
    Save::Hero.Save();
    NotifyLevelsReset();
    Rewards::GrantAndShow(refundedItems, "Revert Equipment");
}

void UIResetEquipment::Show(int equipmentId) {
    id = equipmentId;
    const EquipmentSave& equipment = Save::Equipment.Dictionary.at(id);
    ShowBeforeAndAfterReset(equipment);
    const EquipmentSave::Price spent = equipment.GetTotalUpgradeCost();
    OfferLevelReset({.SpentCoins = spent.Coins,
                     .RefundedFraction = Tuning().RevertEquipmentPercent,
                     .RefundedFragments = {.Type = equipment.Type(), .Amount = spent.Fragments},
                     .Price = uint64_t(Tuning().RevertEquipmentPrice)});
}

void UIResetEquipment::ShowBeforeAndAfterReset(const EquipmentSave& equipment) {
    EquipmentSave equipmentAfterReset = equipment;
    equipmentAfterReset.Level = 0;
    sourceEquipment->Set(equipment);
    resultEquipment->Set(equipmentAfterReset);
}

void UIResetEquipment::ResetLevels() {
    EquipmentSave& equipment = Save::Equipment.Dictionary.at(id);
    equipment.Level = 0;
    equipment.UpdatePower();
}

void UIResetEquipment::NotifyLevelsReset() { On::RevertEquipment.Post(id); }

void UIRevertPet::Show(int petId) {
    id = petId;
    const int level = Save::Pet.FindPet(id)->Level;
    for (Image* image : {sourcePet, resultPet}) image->SetPicture("Pet/" + std::to_string(id));
    txtLevel->SetTerm("Lv.{0}", {level + 1});
    const UpgradeCost spent = GetTotalPetUpgradeCost(level);
    const FragmentData spentPetFragments{.Type = EquipmentType::Pet, .Amount = spent.Fragments};
    OfferLevelReset({.SpentCoins = spent.Coins,
                     .RefundedFraction = Tuning().RevertPet_Percent,
                     .RefundedFragments = spentPetFragments,
                     .Price = uint64_t(Tuning().RevertPet_Price)});
}

void UIRevertPet::ResetLevels() { Save::Pet.FindPet(id)->Level = 0; }

void UIRevertPet::NotifyLevelsReset() { On::RevertPet.Post(id); }

COMPONENT(UIRevert, UIBackableView);
COMPONENT(UIResetEquipment, UIRevert);
COMPONENT(UIRevertPet, UIRevert);
