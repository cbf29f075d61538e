#include "ui/events/spec/EventShops.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "ui/events/spec/EventWindow.h"
#include "ui/shop/Checkout.h"

void PackageShop::BuyOrClaim(const PackageEntity& package, const EventWindow& window) const {
    if (GetRemaining(package) < 1) return ShowToast("You have run out of purchases");
    if (!window.IsShopOpen()) return ShowToast("End_Event");
    if (!package.Product.empty()) return Checkout::StartPurchase(package.Product);
    auto give = [this, &package, turn = EventPeriods::GetOpen(Event.Id)] {
        Rewards::Grant(package.Reward, Event.Packages.Source);
        bool isOfThisTurn = EventPeriods::IsOpen(Event.Id, turn);  // else the next one began during the ad
        if (isOfThisTurn) Event.Packages.Count(package.Id);
    };
    if (IsFreeByAd) Rewards::ShowRewardedAd(give);
    else give();
}

bool CurrencyShop::IsAvailable(const ShopItemEntity& item) const {
    return !Utils::IsAlreadyOwned(item.Reward) && GetBoughtCount(item.Id) < item.Limit;
}

LootData CurrencyShop::GetGoods(const ShopItemEntity& item) const {
    const EquipmentData* gear = item.Reward.Equipment();
    if (!gear || !SellsSuper) return item.Reward;
    return EquipmentDataSuper{*gear, Save::Equipment.GetLastIdInSave(), true};
}

void CurrencyShop::Buy(const ShopItemEntity& item, const EventWindow& window) const {
    if (!IsAvailable(item)) return ShowToast("You have run out of purchases");
    if (!window.IsShopOpen()) return ShowToast("End_Event");
    if (!CanAfford(item)) return ShowToast("Titan/You don't have enough medal");
    auto* money = item.Reward.Currency();
    if (money && !Save::User.CanReceiveAll(*money)) return ShowToast("EnergyPopup/Full energy");
    Rewards::Grant({GetGoods(item)}, Source);
    Charge(item);  // tells who listens: by then he has it
}
