// The two shops of an event: packages that cost money or nothing, and items that cost the event's own currency. Both
// first look for a reason why the player cannot buy something, and show it in a toast. `Event.Packages` lists the
// packages, and counts the purchases in the player's record.
#include "ui/events/spec/EventShops.h"

#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/shop/Checkout.h"

namespace {
// Texts for all shops. Some keys still contain the names of the first shops that used them.
constexpr const char* SoldOutText = "You have run out of purchases";
constexpr const char* EventIsOverText = "End_Event";
constexpr const char* CannotAffordText = "Titan/You don't have enough medal";
constexpr const char* CurrencyIsFullText = "EnergyPopup/Full energy";

bool CanReceiveFullReward(const LootData& reward) {
    const CurrencyData* currency = reward.AsCurrency();
    return !currency || Save::User.CanReceiveFullAmount(*currency);
}
}  // namespace

std::optional<std::string> PackageShop::FindPurchaseError(const PackageEntity& package,
                                                          const EventTimeWindow& salePeriod) const {
    if (GetRemainingPurchases(package) < 1) return SoldOutText;
    if (!salePeriod.IsShopOpen()) return EventIsOverText;
    return std::nullopt;
}

void PackageShop::BuyOrClaim(const PackageEntity& package, const EventTimeWindow& salePeriod) const {
    const std::optional<std::string> errorTerm = FindPurchaseError(package, salePeriod);
    const bool isFree = package.Product.empty();
    if (errorTerm) ShowToast(*errorTerm);
    else if (isFree) ClaimFreePackage(package);
    else Checkout::StartPurchase(package.Product);
}

void PackageShop::ClaimFreePackage(const PackageEntity& package) const {
    // If the next period of the event starts during an ad, the player also keeps the free package of the new period.
    // The shop and the package exist as long as the game runs.
    auto grantPackage = [this, &package, period = EventPeriods::GetOpenPeriod(Event.Id)] {
        Rewards::GrantAndShow(package.Reward, Event.Packages.Source);
        const bool isSamePeriod = EventPeriods::IsPeriodOpen(Event.Id, period);
        if (isSamePeriod) Event.Packages.RecordPurchase(package.Id);
    };
    if (RequiresAdForFreePackage) Rewards::ShowRewardedAd(grantPackage);
    else grantPackage();
}

bool CurrencyShop::IsAvailable(const ShopItemEntity& item) const {
    return !Utils::IsDuplicateReward(item.Reward) && GetBoughtCount(item.Id) < item.Limit;
}

// Some shops sell "super" equipment. These special pieces are otherwise available only on the hero banner.
LootData CurrencyShop::GetRewardForPurchase(const ShopItemEntity& item) const {
    const EquipmentData* equipment = item.Reward.AsEquipment();
    if (!equipment || !SellsSuperEquipment) return item.Reward;
    EquipmentDataSuper superEquipment{*equipment};
    superEquipment.IdInSave = Save::Equipment.NextId();  // the ID of the next piece that the player receives
    superEquipment.IsSuper = true;
    return superEquipment;
}

std::optional<std::string> CurrencyShop::FindPurchaseError(const ShopItemEntity& item,
                                                           const EventTimeWindow& salePeriod) const {
    if (!IsAvailable(item)) return SoldOutText;
    if (!salePeriod.IsShopOpen()) return EventIsOverText;
    if (!CanAfford(item)) return CannotAffordText;
    if (!CanReceiveFullReward(item.Reward)) return CurrencyIsFullText;
    return std::nullopt;
}

void CurrencyShop::BuyItem(const ShopItemEntity& item, const EventTimeWindow& salePeriod) const {
    const std::optional<std::string> errorTerm = FindPurchaseError(item, salePeriod);
    if (errorTerm) {
        ShowToast(*errorTerm);
        return;
    }
    // Both changes are saved together. The item comes first, because Charge() also notifies listeners of the purchase.
    Rewards::GrantAndShow({GetRewardForPurchase(item)}, Source);
    Charge(item);
}
