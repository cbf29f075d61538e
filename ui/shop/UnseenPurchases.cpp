// The goods that the player has received but not seen yet. They are stored as a list of deliveries, so that the player
// also sees them if the game crashes:
// 1. Add() stores the deliveries of a purchase as soon as the player has received the goods.
// 2. Usually, the screen of the purchase shows the goods at once. If the player has left this screen, the menu calls
//    Show() later.
// 3. RemoveAfterGlance() removes the deliveries when the player has had time to see the goods.
//
// Goods that belong to another saved game stay in the list until the player returns to that game.
#include "ui/shop/UnseenPurchases.h"

#include "engine/device/Language.h"
#include "engine/device/Task.h"
#include "engine/screen/Reaction.h"
#include "framework/storage/StoredList.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Rewards.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "ui/shop/JoinWithCommas.h"
#include "ui/shop/PassName.h"

namespace {
using UnseenPurchases::Delivery;

const StoredList<Delivery> unseen("Store/Unseen");

HeldFlag isShowingGoods;  // set while the player looks at goods that are still in the stored list

// Returns the deliveries that Show() can show now. Those of other saved games stay in the list.
std::vector<Delivery> GetDeliveriesForCurrentSave() {
    if (unseen.IsEmpty()) return {};
    std::vector<Delivery> deliveries = unseen.Read();
    std::erase_if(deliveries,
                  [](const Delivery& delivery) { return delivery.SavedGameId != Save::General.SavedGameId; });
    return deliveries;
}

// Returns the goods of a purchase as deliveries. Usually, this is a single one. But a delivery contains at most one
// pass, so the second pass of a product has its own.
std::vector<Delivery> CreateDeliveries(const PurchaseProcess& purchase) {
    std::vector<Delivery> deliveries = {{.Goods = purchase.GetAllRewards(),
                                         .PassTextKey = purchase.UnlockedPassTextKey,
                                         .SavedGameId = Save::General.SavedGameId,
                                         .Product = purchase.Product}};
    // Without `Product`, because ListUnlockedPasses() would add the date of the first pass's event to this pass.
    if (purchase.IncludedPass)
        deliveries.push_back({.PassTextKey = EventDefinition::Get(*purchase.IncludedPass).PassNameTextKey,
                              .SavedGameId = Save::General.SavedGameId});
    return deliveries;
}

Task<> WaitForGlanceAndRemove(std::vector<Delivery> shownDeliveries) {
    const ScopedHold showingGoods = isShowingGoods.SetTemporarily();
    co_await RealTimeDelay(Reaction::GlanceTime);
    std::vector<Delivery> remaining = unseen.Read();
    for (const Delivery& shownDelivery : shownDeliveries) {
        const auto entry = std::ranges::find(remaining, shownDelivery);  // of several equal ones, removes one
        if (entry != remaining.end()) remaining.erase(entry);
    }
    unseen.Write(remaining);
    Preferences::Flush();
}

std::vector<LootData> GetAllGoods(const std::vector<Delivery>& deliveries) {
    std::vector<LootData> goods;
    for (const Delivery& delivery : deliveries) goods.insert(goods.end(), delivery.Goods.begin(), delivery.Goods.end());
    return goods;
}

// Returns the translated names of all unlocked passes, for example "Hunter Pass, Snow Pass".
std::string ListUnlockedPasses(const std::vector<Delivery>& deliveries) {
    std::vector<std::string> passNames;
    for (const Delivery& delivery : deliveries) {
        const bool hasPass = !delivery.PassTextKey.empty();
        if (hasPass) AddIfMissing(passNames, GetPassNameWithNextDate(delivery.PassTextKey, delivery.Product));
    }
    return JoinWithCommas(passNames);
}
}  // namespace

std::vector<Delivery> UnseenPurchases::Add(const PurchaseProcess& purchase) {
    const std::vector<Delivery> deliveries = CreateDeliveries(purchase);
    for (const Delivery& delivery : deliveries) unseen.AppendToStorage(delivery);
    return deliveries;
}

void UnseenPurchases::RemoveAfterGlance(const std::vector<Delivery>& shownDeliveries) {
    WaitForGlanceAndRemove(shownDeliveries);  // continues in the background
}

bool UnseenPurchases::CanShow() { return !isShowingGoods && !GetDeliveriesForCurrentSave().empty(); }

void UnseenPurchases::Show() {
    const std::vector<Delivery> deliveries = GetDeliveriesForCurrentSave();
    const std::string passNames = ListUnlockedPasses(deliveries);
    const std::vector<LootData> goods = GetAllGoods(deliveries);
    // A single toast for all passes, because each toast replaces the previous one.
    if (!passNames.empty()) GetPanel<UIToast>().Show(Tr("Store/Premium_Yours", passNames));
    if (!goods.empty()) Rewards::Show(goods);
    RemoveAfterGlance(deliveries);
}
