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

void UIRevert::ShowRefund(const RefundTerms& terms) {
    double fraction = std::nearbyint(double(terms.CoinFraction) * 10) / 10;
    returned = {{CurrencyType::Coin, uint64_t(fraction * double(terms.Coins))}, terms.Fragments};
    price = terms.Price;
    UIRewardItem::ReplaceIcons(returned, *refund);
    tmpRevertDesc->SetText(Tr(explains, terms.CoinFraction * 100));
    tmpRevertPrice->SetText(std::to_string(price));
    Show();
}

void UIRevert::ClickRevert() {
    GetPanel<UIConfirm>().OnShow(ConfirmType::YesNo, "Warning", asks, true, [this] { PayAndReset(); }, {});
}

void UIRevert::PayAndReset() {
    if (!Pay({CurrencyType::Diamond, price})) return;
    Hide();
    ResetLevels();
    Save::Hero.Calculator();
    Save::Hero.Save();
    NotifyLevelsReset();
    Rewards::GrantAndShow(returned, "Revert Equipment");
}

void UIResetEquipment::Show(int equipmentId) {
    id = equipmentId;
    EquipmentSave preview = Save::Equipment.Dictionary.at(id);
    auto spent = preview.GetTotalUpgradeCost();
    sourceEquipment->Set(preview);
    preview.Level = 0;
    resultEquipment->Set(preview);
    ShowRefund({.Coins = spent.Coins,
                .Fragments = {.Type = preview.Type(), .Amount = spent.Fragments},
                .CoinFraction = Tuning().RevertEquipmentPercent,
                .Price = uint64_t(Tuning().RevertEquipmentPrice)});
}

void UIResetEquipment::ResetLevels() {
    EquipmentSave& piece = Save::Equipment.Dictionary.at(id);
    piece.Level = 0;
    piece.Calculator();
}

void UIResetEquipment::NotifyLevelsReset() { On::RevertEquipment.Post(id); }

void UIRevertPet::Show(int petId) {
    id = petId;
    int level = Save::Pet.FindPet(id)->Level;
    for (Image* image : {sourcePet, resultPet}) image->SetPicture("Pet/" + std::to_string(id));
    txtLevel->SetTerm("Lv.{0}", {level + 1});
    RefundTerms terms{.Fragments = {.Type = EquipmentType::Pet},
                      .CoinFraction = Tuning().RevertPet_Percent,
                      .Price = uint64_t(Tuning().RevertPet_Price)};
    for (int step = 1; step <= level; step++) {
        terms.Coins += Base::UpgradePet[step].Currency.Value;
        terms.Fragments.Amount += Base::UpgradePet[step].Fragment;
    }
    ShowRefund(terms);
}

void UIRevertPet::ResetLevels() { Save::Pet.FindPet(id)->Level = 0; }

void UIRevertPet::NotifyLevelsReset() { On::RevertPet.Post(id); }

COMPONENT(UIRevert, UIBackableView)
COMPONENT(UIResetEquipment, UIRevert)
COMPONENT(UIRevertPet, UIRevert)
