// The shop of an event that sells packages for money. Some packages are free. `Event.Packages` contains the table of
// the packages, and the function that counts a purchase in the saved game.
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "ui/events/spec/EventShops.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/events/spec/ShopTexts.h"
#include "ui/shop/Checkout.h"

std::optional<std::string> PackageShop::FindPurchaseError(const PackageEntity& package,
                                                          const EventTimeWindow& salePeriod) const {
    if (GetRemainingPurchases(package) < 1) return ShopTexts::SoldOut;
    if (!salePeriod.IsShopOpen()) return ShopTexts::EventIsOver;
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
