#include "ui/menu/UIBuyEnergyPopup.h"

#include "engine/screen/Fill.h"
#include "panels/Rewards.h"
#include "panels/Tell.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/store/DailyLimits.h"
#include "save/store/Vip.h"

namespace {
// Who has so much already may not buy more.
uint64_t MostToBuy() {
    bool normal = Save::NewVipMember.IsBoughtNormal, premium = Save::NewVipMember.IsBoughtPremium;
    return normal && premium ? 50 : premium ? 40 : normal ? 30 : 20;
}

// Gives what this way brings, if it is not used up for today.
void Grant(BuyEnergyType way) {
    if (!Save::BonusEnergy.Use(way)) return;
    Rewards::Give({{CurrencyType::Energy, uint64_t(Base::BonusEnergy[way].AmountEnergy)}}, "");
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
    Rewards::WatchFor([item = Ref<UIBuyEnergyItem>(*this), way = type] {
        Grant(way);
        if (item) item->RefreshUI();
    });
}

COMPONENT(UIBuyEnergyItem)
COMPONENT(UIBuyEnergyPopup, UIBackableView)
