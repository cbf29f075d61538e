#include "ui/events/spec/EventShops.h"

#include "panels/dialogs/Tell.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "ui/events/spec/EventWindow.h"
#include "ui/shop/Till.h"

void PackageShop::Take(const PackageEntity& package, const EventWindow& window) const {
    if (Left(package) < 1) return Tell("You have run out of purchases");
    if (!window.IsShopOpen()) return Tell("End_Event");
    if (!package.Product.empty()) return Till::Pay(package.Product);
    auto give = [this, &package, turn = EventPeriods::GetOpen(Event.Id)] {
        Rewards::Give(package.Reward, Event.Packages.Source);
        bool isOfThisTurn = EventPeriods::IsOpen(Event.Id, turn);  // else the next one began during the ad
        if (isOfThisTurn) Event.Packages.Count(package.Id);
    };
    if (FreeByAd) Rewards::WatchFor(give);
    else give();
}

bool CurrencyShop::IsLeft(const ShopItemEntity& item) const {
    return !Utils::IsAlreadyOwned(item.Reward) && Bought(item.Id) < item.Limit;
}

LootData CurrencyShop::Goods(const ShopItemEntity& item) const {
    const EquipmentData* gear = item.Reward.Equipment();
    if (!gear || !SellsSuper) return item.Reward;
    return EquipmentDataSuper{*gear, Save::Equipment.GetLastIdInSave(), true};
}

void CurrencyShop::Buy(const ShopItemEntity& item, const EventWindow& window) const {
    if (!IsLeft(item)) return Tell("You have run out of purchases");
    if (!window.IsShopOpen()) return Tell("End_Event");
    if (!CanAfford(item)) return Tell("Titan/You don't have enough medal");
    auto* money = item.Reward.Currency();
    if (money && !Save::User.CanReceiveAll(*money)) return Tell("EnergyPopup/Full energy");
    Rewards::Give({Goods(item)}, Source);
    Charge(item);  // tells who listens: by then he has it
}
