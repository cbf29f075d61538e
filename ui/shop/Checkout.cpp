// Sells products for real money. StartPurchase() only orders a product. These events tell what happens next:
// 1. On::PurchaseProcessing: the player confirms the order in the store's own dialog. A spinner covers the game.
// 2. On::PurchaseFailed, if there was no payment. The purchase ends here.
// 3. On::PurchaseGranted: the player has received the goods, and the game shows them. A payment can take days, so the
//    player may have left the screen. Then the menu shows the goods later, see UnseenPurchases.h.
// 4. On::PurchaseRewarded: follows immediately, when all screens have been updated.
#include "ui/shop/Checkout.h"

#include "framework/Events.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "save/events/EventPeriods.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/shop/PurchasedGoods.h"
#include "ui/shop/UnseenPurchases.h"

namespace {
// The most recently started purchase. It ends when the store replies.
struct CurrentPurchase {
    std::string Product;
    Ref<SceneRoot> Scene;  // where the player has started the purchase; empty if the player has left the event's screen
    ScopedHold Spinner = {};
} currentPurchase;

const char* GetErrorTerm(PurchaseStatus status) {
    if (status == PurchaseStatus::ExistingPurchasePending) return "Purchase Pending";
    if (status == PurchaseStatus::Unknown) return "Purchase Unanswered";
    return "Purchase Failed";
}

void EndCurrentPurchase(const std::string& product) {
    if (product == currentPurchase.Product) currentPurchase = {};
}

// Shows an error, and lets the player continue. If the payment succeeds later, the menu shows the purchased goods.
void ShowFailure(const PurchaseError& error) {
    EndCurrentPurchase(error.ProductId);
    ShowToast(GetErrorTerm(error.ErrorType));
}

// Shows the goods if the player is still where the purchase has started. Otherwise, the menu shows them later. Until
// the player has seen them, they are in the list of unseen purchases, because the game may crash.
void ShowNowOrLater(const PurchaseProcess& purchase) {
    UnseenPurchases::Add(purchase);
    const bool isOnPurchaseScreen = purchase.Product == currentPurchase.Product && currentPurchase.Scene;
    if (!isOnPurchaseScreen) return;
    ShowPurchasedGoods(purchase);
    UnseenPurchases::RemoveAfterGlance(purchase);
}

// Returns nullopt if the product does not exist.
std::optional<PurchaseProcess> FindProduct(const std::string& productId) {
    return PurchaseProcessFactory::CreateReward(productId);
}

// The screen of an event closes at the end of its period. So the player is no longer where the purchase has started.
void OnEventPeriodEnded(GameEvent event) {
    const std::optional<PurchaseProcess> product = FindProduct(currentPurchase.Product);
    const bool wasStartedInEvent = product && product->Event == event;
    if (wasStartedInEvent) currentPurchase.Scene = {};
}

void OrderProduct(const std::string& productId) {
    auto* store = Game().GetService<IPurchaseService>();
    if (!store) {
        ShowToast("The store is not available");
        return;
    }
    if (store->IsBusy()) return;  // a second tap; the spinner already shows that an order is open
    // If there are two different saved games, on this device and on the server, the player first chooses one of them.
    auto retryPurchase = [productId] { Checkout::StartPurchase(productId); };
    const bool isPostponed = CloudSaveOffer::AskToResolveSaveConflict(retryPurchase);
    if (isPostponed) return;
    currentPurchase = {.Product = productId, .Scene = SceneRoot::GetCurrent()};
    const bool isOrdered = store->Purchase(productId);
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
    On::PurchaseRewarded.Listen(EndCurrentPurchase),
    On::EventPeriodEnded.Listen(OnEventPeriodEnded),
};
}  // namespace

void Checkout::StartPurchase(const std::string& productId) {
    const std::optional<PurchaseProcess> product = FindProduct(productId);
    const char* const problem = FindPurchaseProblem(product);
    if (problem) ShowToast(problem);
    else OrderProduct(productId);
}
