// The two shops of an event: packages that cost money or nothing, and items that cost the event's own currency.
#include "ui/events/spec/EventShops.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/shop/Checkout.h"

namespace {
// Texts for all shops. Their keys still contain the names of the first shops that used them.
constexpr const char* CannotAffordText = "Titan/You don't have enough medal";
constexpr const char* CurrencyIsFullText = "EnergyPopup/Full energy";

bool CanReceiveFullReward(const LootData& reward) {
    const CurrencyData* currency = reward.AsCurrency();
    return !currency || Save::User.CanReceiveFullAmount(*currency);
}
}  // namespace

void PackageShop::BuyOrClaim(const PackageEntity& package, const EventTimeWindow& salePeriod) const {
    const bool isFree = package.Product.empty();
    if (GetRemainingPurchases(package) < 1) ShowToast("You have run out of purchases");
    else if (!salePeriod.IsShopOpen()) ShowToast("End_Event");
    else if (isFree) ClaimFreePackage(package);
    else Checkout::StartPurchase(package.Product);
}

void PackageShop::ClaimFreePackage(const PackageEntity& package) const {
    // The shop and the package still exist after an ad, because the descriptions and tables of events are never
    // deleted.
    auto grantPackage = [this, &package, period = EventPeriods::GetOpenPeriod(Event.Id)] {
        Rewards::GrantAndShow(package.Reward, Event.Packages.Source);
        // The next period may have started during the ad.
        const bool isSamePeriod = EventPeriods::IsPeriodOpen(Event.Id, period);
        if (isSamePeriod) Event.Packages.RecordPurchase(package.Id);
    };
    if (RequiresAdForFreePackage) Rewards::ShowRewardedAd(grantPackage);
    else grantPackage();
}

bool CurrencyShop::IsAvailable(const ShopItemEntity& item) const {
    return !Utils::IsDuplicateReward(item.Reward) && GetBoughtCount(item.Id) < item.Limit;
}

LootData CurrencyShop::GetRewardForPurchase(const ShopItemEntity& item) const {
    const EquipmentData* equipment = item.Reward.AsEquipment();
    if (!equipment || !SellsSuperEquipment) return item.Reward;
    EquipmentDataSuper superEquipment{*equipment};
    superEquipment.IdInSave = Save::Equipment.GetLastIdInSave();
    superEquipment.IsSuper = true;
    return superEquipment;
}

std::string CurrencyShop::FindPurchaseError(const ShopItemEntity& item, const EventTimeWindow& salePeriod) const {
    if (!IsAvailable(item)) return "You have run out of purchases";
    if (!salePeriod.IsShopOpen()) return "End_Event";
    if (!CanAfford(item)) return CannotAffordText;
    if (!CanReceiveFullReward(item.Reward)) return CurrencyIsFullText;
    return "";
}

void CurrencyShop::BuyItem(const ShopItemEntity& item, const EventTimeWindow& salePeriod) const {
    const std::string errorTerm = FindPurchaseError(item, salePeriod);
    if (!errorTerm.empty()) {
        ShowToast(errorTerm);
        return;
    }
    Rewards::GrantAndShow({GetRewardForPurchase(item)}, Source);
    Charge(item);  // last, because its listeners expect that the player already has the item
}
