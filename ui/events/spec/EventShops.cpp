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
    auto grantPackage = [this, &package, period = EventPeriods::GetOpen(Event.Id)] {
        Rewards::Grant(package.Reward, Event.Packages.Source);
        bool isSamePeriod = EventPeriods::IsOpen(Event.Id, period);  // the next period may have started during the ad
        if (isSamePeriod) Event.Packages.Count(package.Id);
    };
    if (IsFreeByAd) Rewards::ShowRewardedAd(grantPackage);
    else grantPackage();
}

bool CurrencyShop::IsAvailable(const ShopItemEntity& item) const {
    return !Utils::IsAlreadyOwned(item.Reward) && GetBoughtCount(item.Id) < item.Limit;
}

LootData CurrencyShop::GetGoods(const ShopItemEntity& item) const {
    const EquipmentData* equipment = item.Reward.Equipment();
    if (!equipment || !SellsSuper) return item.Reward;
    return EquipmentDataSuper{*equipment, Save::Equipment.GetLastIdInSave(), true};
}

void CurrencyShop::Buy(const ShopItemEntity& item, const EventWindow& window) const {
    if (!IsAvailable(item)) return ShowToast("You have run out of purchases");
    if (!window.IsShopOpen()) return ShowToast("End_Event");
    if (!CanAfford(item)) return ShowToast("Titan/You don't have enough medal");
    auto* currency = item.Reward.Currency();
    if (currency && !Save::User.CanReceiveAll(*currency)) return ShowToast("EnergyPopup/Full energy");
    Rewards::Grant({GetGoods(item)}, Source);
    Charge(item);  // last, because its listeners expect that the player already has the item
}
