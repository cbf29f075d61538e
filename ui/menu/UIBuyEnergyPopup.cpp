#include "ui/menu/UIBuyEnergyPopup.h"

#include "engine/Language.h"
#include "engine/screen/Fill.h"
#include "save/Loot.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/DailyLimits.h"
#include "save/store/Vip.h"
#include "services/AdsManager.h"
#include "ui/menu/MenuGameScene.h"

namespace {
// Who has so much already may not buy more.
uint64_t MostToBuy() {
    bool normal = Save::NewVipMember.IsBoughtNormal, premium = Save::NewVipMember.IsBoughtPremium;
    return normal && premium ? 50 : premium ? 40 : normal ? 30 : 20;
}

void Tell(const char* term) { MenuGameScene::S()->Toast->Show(Tr(term)); }

// Gives what this way brings, if it is not used up for today. The menu may be gone by now: an ad takes its time.
void Grant(BuyEnergyType way) {
    if (!Save::BonusEnergy.Use(way)) return;
    std::vector<LootData> energy = {{CurrencyType::Energy, uint64_t(Base::BonusEnergy[way].AmountEnergy)}};
    if (auto* menu = MenuGameScene::S()) menu->Reward->ShowReward(energy, true, "");
    else Utils::Loot(energy, "");
}
}  // namespace

void UIBuyEnergyPopup::Show() {
    UIBackableView::Show();
    Fill(*contentParentItem, *itemPrefab, Base::BonusEnergy,
         [](UIBuyEnergyItem& item, const TicketPriceEntity& offer) { item.SetItem(offer); });
}

void UIBuyEnergyItem::OnWake() {
    Listen(On::ChangeFreeADSTicket, &UIBuyEnergyItem::RefreshUI);
    Listen(On::OnBuyVipMember, &UIBuyEnergyItem::RefreshUI);
    Listen(On::OnADSPremium, &UIBuyEnergyItem::RefreshUI);
}

void UIBuyEnergyItem::SetItem(const TicketPriceEntity& offer) {
    type = offer.Type;
    backgroundImg->Set("EnergyFrame/" + NameOf(type));
    amountEnergyTxt->Set("x" + std::to_string(offer.AmountEnergy));
    diamondCostTxt->Set(std::to_string(offer.Cost));
    buttonGemObj->SetActive(type == BuyEnergyType::Diamond);
    buttonAdsObj->SetActive(type == BuyEnergyType::Ads);
    RefreshUI();
}

void UIBuyEnergyItem::RefreshUI() {
    dailyLeftTimeTxt->SetTerm("EnergyPopup/DailyLeft", {Value(Save::BonusEnergy.Left(type))});
    adsIcon->Owner().SetActive(!Save::NewVipMember.IsBoughtPremium);
    adsIcon->Set(Save::User.HasCurrency(CurrencyType::FreeADSTicket, 1) ? "Icon/FreeTicket" : "Icon/Ads");
}

void UIBuyEnergyItem::OnClickBuyEnergy() {
    if (Save::BonusEnergy.Left(type) < 1) return Tell("EnergyPopup/Full daily left buy");
    if (Save::User.HasCurrency(CurrencyType::Energy, MostToBuy())) return Tell("EnergyPopup/Full energy");
    type == BuyEnergyType::Ads ? BuyByAds() : BuyByDiamond();
}

void UIBuyEnergyItem::BuyByDiamond() {
    CurrencyData price{CurrencyType::Diamond, uint64_t(Base::BonusEnergy[type].Cost)};
    if (!Save::User.HasCurrency(price)) return Tell("You don't have enough diamond");
    Save::User.SubtractCurrency(price);
    Grant(type);
    RefreshUI();
}

void UIBuyEnergyItem::BuyByAds() {
    AdsManager::ShowRewardedAd([item = Ref<UIBuyEnergyItem>(*this), way = type](bool isEarned) {
        if (isEarned) Grant(way);
        if (!item) return;
        if (!isEarned) Tell("Ads unavailable");
        item->RefreshUI();
    });
}

COMPONENT(UIBuyEnergyItem)
COMPONENT(UIBuyEnergyPopup, UIBackableView)
