#include "ui/events/spec/EventShops.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/shop/Checkout.h"

void PackageShop::BuyOrClaim(const PackageEntity& package, const EventTimeWindow& window) const {
    if (GetRemainingPurchases(package) < 1) return ShowToast("You have run out of purchases");
    if (!window.IsShopOpen()) return ShowToast("End_Event");
    if (!package.Product.empty()) return Checkout::StartPurchase(package.Product);
    auto grantPackage = [this, &package, period = EventPeriods::GetOpenPeriod(Event.Id)] {
        Rewards::GrantAndShow(package.Reward, Event.Packages.Source);
        bool isSamePeriod =
            EventPeriods::IsPeriodOpen(Event.Id, period);  // the next period may have started during the ad
        if (isSamePeriod) Event.Packages.RecordPurchase(package.Id);
    };
    if (RequiresAdForFreePackage) Rewards::ShowRewardedAd(grantPackage);
    else grantPackage();
}

bool CurrencyShop::IsAvailable(const ShopItemEntity& item) const {
    return !Utils::IsDuplicateReward(item.Reward) && GetBoughtCount(item.Id) < item.Limit;
}

LootData CurrencyShop::GetReward(const ShopItemEntity& item) const {
    const EquipmentData* equipment = item.Reward.AsEquipment();
    if (!equipment || !SellsSuperEquipment) return item.Reward;
    return EquipmentDataSuper{*equipment, Save::Equipment.GetLastIdInSave(), true};
}

void CurrencyShop::BuyItem(const ShopItemEntity& item, const EventTimeWindow& window) const {
    if (!IsAvailable(item)) return ShowToast("You have run out of purchases");
    if (!window.IsShopOpen()) return ShowToast("End_Event");
    if (!CanAfford(item)) return ShowToast("Titan/You don't have enough medal");
    auto* currency = item.Reward.AsCurrency();
    if (currency && !Save::User.CanReceiveFullAmount(*currency)) return ShowToast("EnergyPopup/Full energy");
    Rewards::GrantAndShow({GetReward(item)}, Source);
    Charge(item);  // last, because its listeners expect that the player already has the item
}
