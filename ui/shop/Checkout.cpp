#include "ui/shop/Checkout.h"

#include "engine/device/Language.h"
#include "engine/screen/Reaction.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/storage/StoredList.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Rewards.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/events/spec/EventSpec.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
// The purchase that the player has started last.
struct CurrentPurchase {
    std::string Product;
    Ref<SceneRoot> Scene;
    Hold Spinner = {};  // released when the store replies
} currentPurchase;

// Goods that the player has received but not seen yet.
struct Delivery {
    std::vector<LootData> Goods;
    std::string Pass;      // translation key for the name of the unlocked pass
    std::string Progress;  // ID of the saved game that received the goods
    std::string Product;   // product that the player has paid for
    FIELDS(Goods, Pass, Progress, Product)

    bool operator==(const Delivery&) const = default;
    bool IsForCurrentSave() const { return Progress == Save::General.Progress; }
};
const StoredList<Delivery> unseen("Store/Unseen");

const char* GetErrorTerm(PurchaseStatus status) {
    if (status == PurchaseStatus::ExistingPurchasePending) return "Purchase Pending";
    if (status == PurchaseStatus::Unknown) return "Purchase Unanswered";
    return "Purchase Failed";
}

// Clears the current purchase after the store has replied.
void ClearCurrentPurchase(const std::string& product) {
    if (product == currentPurchase.Product) currentPurchase = {};
}

// Shows an error, and lets the player continue. If the payment succeeds later, the menu shows the purchased goods.
void ShowFailure(const PurchaseError& error) {
    ClearCurrentPurchase(error.ProductId);
    ShowToast(GetErrorTerm(error.ErrorType));
}

// Shows goods on the screen where the player has bought them. Does nothing for passes and features, because their
// screens show them.
void ShowOnCurrentScreen(const PurchaseProcess& process) {
    if (process.Reward.empty()) return;
    if (process.Animation == RewardAnimation::PopUp) return Rewards::Show(process.Reward);
    const CurrencyData* currency = process.Reward[0].AsCurrency();
    CurrencyBar* counter = CurrencyBar::FindVisibleCounter(currency->Type);
    if (!counter) return Rewards::Show(process.Reward);
    bool inStream = process.Animation == RewardAnimation::Stream;
    if (!inStream) Sound::Play("UICommon/coin_float");
    counter->AnimateGain(currency->Value, {}, inStream);
}

HeldFlag isShowingGoods;  // set while the player looks at goods that are still in the stored list

Task<> RemoveAfterGlance(std::vector<Delivery> shown) {
    Hold hold = isShowingGoods.SetTemporarily();
    co_await RealTimeDelay(Reaction::GlanceTime);
    std::vector<Delivery> remaining = unseen.Read();
    for (const Delivery& delivery : shown) {
        auto entry = std::ranges::find(remaining, delivery);
        if (entry != remaining.end()) remaining.erase(entry);
    }
    unseen.Write(remaining);
    Preferences::Flush();
}

// Stores the goods before they are shown, because the game may crash in between.
void StoreAndShow(const PurchaseProcess& process) {
    std::vector<LootData> goods = process.Reward;
    goods.insert(goods.end(), process.ExtraRewards.begin(), process.ExtraRewards.end());
    std::vector<Delivery> deliveries = {{goods, process.UnlockedPassTextKey, Save::General.Progress, process.Product}};
    if (process.IncludedPass)
        deliveries.push_back({{}, EventDefinition::Get(*process.IncludedPass).PassName, Save::General.Progress});
    for (const Delivery& delivery : deliveries) unseen.Add(delivery);
    if (process.Product != currentPurchase.Product || !currentPurchase.Scene) return;
    ShowOnCurrentScreen(process);
    RemoveAfterGlance(deliveries);
}

// If the shops of the product's event are closed, returns a text with the date on which the event returns. Otherwise,
// returns an empty text.
std::string GetEventReturnText(const std::string& product) {
    auto process = PurchaseProcessFactory::CreateReward(product);
    if (!process || !process->Event || !EventSpec::Exists(*process->Event)) return "";
    const EventTimeWindow& window = EventSpec::Get(*process->Event).Window;
    return window.IsShopOpen() ? "" : " (" + window.GetNextStartText() + ")";
}

// If the event period ends, lets the menu show the purchased goods, because the event's screen closes.
void OnEventPeriodChanged(GameEvent event) {
    auto process = PurchaseProcessFactory::CreateReward(currentPurchase.Product);
    if (process && process->Event == event) currentPurchase.Scene = {};
}

const Subscription subscriptions[] = {
    On::PurchaseProcessing.Listen([](const std::string&) { currentPurchase.Spinner = ShowSpinner(); }),
    On::PurchaseFailed.Listen(ShowFailure),
    On::PurchaseGranted.Listen(StoreAndShow),
    On::PurchaseRewarded.Listen(ClearCurrentPurchase),
    On::EventPeriodChanged.Listen(OnEventPeriodChanged),
};
}  // namespace

void Checkout::StartPurchase(const std::string& productId) {
    std::optional<PurchaseProcess> process = PurchaseProcessFactory::CreateReward(productId);
    if (!process) return ShowToast("Purchase Failed");
    if (process->IsSoldOut) return ShowToast("You have run out of purchases");
    // Checks only orders for other products. If this product itself was ordered, the store shows its own message.
    if (Purchases::IsIncludedInPendingOrder(*process)) return ShowToast("Purchase Pending");
    auto* service = Game().GetService<IPurchaseService>();
    if (service && service->IsBusy()) return;  // the player has tapped twice
    if (CloudSaveOffer::AskToResolveConflict([productId] { StartPurchase(productId); })) return;
    currentPurchase = {productId, SceneRoot::GetCurrent()};
    if (service && service->Purchase(productId)) return;
    currentPurchase = {};
    ShowToast("The store is not available");
}

bool Checkout::HasUnseenPurchases() {
    return !isShowingGoods && !unseen.IsEmpty() && std::ranges::any_of(unseen.Read(), &Delivery::IsForCurrentSave);
}

void Checkout::ShowUnseenPurchases() {
    std::vector<Delivery> shown = unseen.Read();
    std::erase_if(shown, std::not_fn(&Delivery::IsForCurrentSave));
    RemoveAfterGlance(shown);
    std::vector<LootData> goods;
    std::vector<std::string> passes;
    for (const Delivery& delivery : shown) {
        goods.insert(goods.end(), delivery.Goods.begin(), delivery.Goods.end());
        if (!delivery.Pass.empty()) AddIfMissing(passes, Tr(delivery.Pass) + GetEventReturnText(delivery.Product));
    }
    std::string names;  // combined, because each toast replaces the previous toast
    for (const std::string& pass : passes) {
        if (!names.empty()) names += ", ";
        names += pass;
    }
    if (!names.empty()) GetPanel<UIToast>().Show(Tr("Store/Premium_Yours", names));
    if (!goods.empty()) Rewards::Show(goods);
}
