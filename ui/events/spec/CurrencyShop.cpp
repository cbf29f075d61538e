// The shop of an event that sells items for the event's own currency, for example pizzas.
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"
#include "ui/events/spec/EventShops.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/events/spec/ShopTexts.h"

namespace {
constexpr const char* CannotAffordText = "Titan/You don't have enough medal";  // fits all currencies
constexpr const char* CurrencyIsFullText = "EnergyPopup/Full energy";

bool CanReceiveFullReward(const LootData& reward) {
    const CurrencyData* currency = reward.AsCurrency();
    return !currency || Save::User.CanReceiveFullAmount(*currency);
}
}  // namespace

bool CurrencyShop::IsAvailable(const ShopItemEntity& item) const {
    return !Utils::IsDuplicateReward(item.Reward) && GetBoughtCount(item.Id) < item.Limit;
}

// Some shops sell "super" equipment. These special pieces are otherwise available only on the hero banner.
LootData CurrencyShop::GetRewardForPurchase(const ShopItemEntity& item) const {
    const EquipmentData* equipment = item.Reward.AsEquipment();
    if (!equipment || !SellsSuperEquipment) return item.Reward;
    EquipmentDataSuper superEquipment{*equipment};
    superEquipment.IdInSave = Save::Equipment.NextId();  // the piece gets this ID, because BuyItem() grants it at once
    superEquipment.IsSuper = true;
    return superEquipment;
}

std::optional<std::string> CurrencyShop::FindPurchaseError(const ShopItemEntity& item,
                                                           const EventTimeWindow& salePeriod) const {
    if (!IsAvailable(item)) return ShopTexts::SoldOut;
    if (!salePeriod.IsShopOpen()) return ShopTexts::EventIsOver;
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
