// Sells products for real money. StartPurchase() only orders a product. The events of the store, which are listed in
// `subscriptions`, determine what happens next. A payment can take days, so the goods may arrive long after the player
// has left the screen.
#include "ui/shop/Checkout.h"

#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Rewards.h"
#include "save/events/EventPeriods.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/shop/UnseenPurchases.h"

namespace {
// The most recently started purchase.
struct CurrentPurchase {
    std::string Product;
    Ref<SceneRoot> Scene;
    ScopedHold Spinner = {};  // released when the store replies
} currentPurchase;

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

// Returns the counter into which the purchased currency flies. Returns nullptr if a pop-up shows the goods instead.
CurrencyBar* FindAnimatedCounter(const PurchaseProcess& process) {
    if (process.Animation == RewardAnimation::PopUp) return nullptr;
    return CurrencyBar::FindVisibleCounter(process.Reward.front().AsCurrency()->Type);
}

void AnimateCurrencyGain(CurrencyBar& counter, const PurchaseProcess& process) {
    constexpr Point screenCenter;
    const uint64_t amount = process.Reward.front().AsCurrency()->Value;
    const auto arrival = process.Animation == RewardAnimation::Stream ? IconArrival::OneByOne : IconArrival::Together;
    if (arrival == IconArrival::Together) Sound::Play("UICommon/coin_float");
    counter.AnimateGain(amount, screenCenter, arrival);
}

// Shows the purchased goods on the screen where the player has bought them. Does nothing for products without goods,
// such as a pass, because the screen that sells the pass then shows the pass as unlocked.
void ShowOnCurrentScreen(const PurchaseProcess& process) {
    if (process.Reward.empty()) return;
    CurrencyBar* counter = FindAnimatedCounter(process);
    if (counter) AnimateCurrencyGain(*counter, process);
    else Rewards::Show(process.Reward);
}

// Shows the goods if the player is still where the purchase has started. Otherwise, the menu shows them later.
void ShowNowOrLater(const PurchaseProcess& process) {
    UnseenPurchases::Add(process);  // in any case, because the game may crash before the player sees the goods
    const bool isOnPurchaseScreen = process.Product == currentPurchase.Product && currentPurchase.Scene;
    if (!isOnPurchaseScreen) return;
    ShowOnCurrentScreen(process);
    UnseenPurchases::RemoveAfterGlance(process);
}

// Returns nullopt if the product does not exist.
std::optional<PurchaseProcess> FindProduct(const std::string& productId) {
    return PurchaseProcessFactory::CreateReward(productId);
}

// If the event period ends, lets the menu show the purchased goods, because the event's screen closes.
void OnEventPeriodEnded(GameEvent event) {
    const std::optional<PurchaseProcess> process = FindProduct(currentPurchase.Product);
    const bool belongsToEvent = process && process->Event == event;
    if (belongsToEvent) currentPurchase.Scene = {};
}

void OrderProduct(const std::string& productId) {
    auto* store = Game().GetService<IPurchaseService>();
    if (store && store->IsBusy()) return;
    // If there are two different saved games, on this device and on the server, the player first chooses one of them.
    auto retryPurchase = [productId] { Checkout::StartPurchase(productId); };
    const bool isPostponed = CloudSaveOffer::AskToResolveSaveConflict(retryPurchase);
    if (isPostponed) return;
    currentPurchase = {.Product = productId, .Scene = SceneRoot::GetCurrent()};
    const bool isOrdered = store && store->Purchase(productId);
    if (isOrdered) return;
    currentPurchase = {};
    ShowToast("The store is not available");
}

// Returns the text key of the reason why the player cannot buy the product, or nullptr if the player can buy it. Does
// not check for a pending order of the same product, because the store reports such an order itself.
const char* FindPurchaseProblem(const std::optional<PurchaseProcess>& product) {
    if (!product) return "Purchase Failed";
    const bool isLimitReached = product->IsSoldOut;
    if (isLimitReached) return "You have run out of purchases";
    if (Purchases::IsOrderedInAnotherProduct(*product)) return "Purchase Pending";
    return nullptr;
}

const Subscription subscriptions[] = {
    On::PurchaseProcessing.Listen([](const std::string&) { currentPurchase.Spinner = ShowSpinner(); }),
    On::PurchaseFailed.Listen(ShowFailure),
    On::PurchaseGranted.Listen(ShowNowOrLater),
    On::PurchaseRewarded.Listen(ClearCurrentPurchase),
    On::EventPeriodEnded.Listen(OnEventPeriodEnded),
};
}  // namespace

void Checkout::StartPurchase(const std::string& productId) {
    const std::optional<PurchaseProcess> product = FindProduct(productId);
    const char* const problem = FindPurchaseProblem(product);
    if (problem) ShowToast(problem);
    else OrderProduct(productId);
}
