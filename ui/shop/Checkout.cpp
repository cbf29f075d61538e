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
// The most recently started order. It ends when the store replies, but the payment can also arrive later.
struct Order {
    std::string Product;
    Ref<SceneRoot> Scene;               // where the player has started the order
    bool HasEventScreenClosed = false;  // whether the event that sells the product has ended
    ScopedHold Spinner = {};

    bool IsPlayerStillOnScreen() const { return Scene && !HasEventScreenClosed; }
} currentOrder;

void EndOrder(const std::string& productId) {
    if (productId == currentOrder.Product) currentOrder = {};
}

const char* GetErrorTerm(PurchaseStatus status) {
    if (status == PurchaseStatus::ExistingPurchasePending) return "Purchase Pending";
    if (status == PurchaseStatus::Unknown) return "Purchase Unanswered";
    return "Purchase Failed";
}

// Shows an error, and lets the player continue. If the payment succeeds later, the menu shows the purchased goods.
void ShowFailure(const PurchaseError& error) {
    EndOrder(error.ProductId);
    ShowToast(GetErrorTerm(error.ErrorType));
}

// Shows the goods if the player is still where the purchase has started. Otherwise, the menu shows them later. Until
// the player has seen them, they are in the list of unseen purchases, because the game may crash.
void ShowNowOrLater(const PurchaseProcess& purchase) {
    const std::vector<UnseenPurchases::Delivery> deliveries = UnseenPurchases::Add(purchase);
    const bool isPlayerWaiting = purchase.Product == currentOrder.Product && currentOrder.IsPlayerStillOnScreen();
    if (!isPlayerWaiting) return;
    ShowPurchasedGoods(purchase);
    UnseenPurchases::RemoveAfterGlance(deliveries);
}

// Returns nullopt if the product does not exist.
std::optional<PurchaseProcess> FindProduct(const std::string& productId) {
    return PurchaseProcessFactory::CreateReward(productId);
}

// The screen of an event closes at the end of its period.
void OnEventPeriodEnded(GameEvent event) {
    const auto product = FindProduct(currentOrder.Product);
    const bool isSoldByEvent = product && product->Event == event;
    if (isSoldByEvent) currentOrder.HasEventScreenClosed = true;
}

const Subscription subscriptions[] = {
    On::PurchaseProcessing.Listen([](const std::string&) { currentOrder.Spinner = ShowSpinner(); }),
    On::PurchaseFailed.Listen(ShowFailure),
    On::PurchaseGranted.Listen(ShowNowOrLater),
    On::PurchaseRewarded.Listen(EndOrder),
    On::EventPeriodEnded.Listen(OnEventPeriodEnded),
};

// Returns the text key of the reason why the player cannot buy the product, or nullptr if the player can buy it. Does
// not check for a pending order of the same product, because the store reports such an order itself.
const char* FindPurchaseProblem(const std::string& productId) {
    const auto product = FindProduct(productId);
    if (!product) return "Purchase Failed";
    const bool isLimitReached = product->IsSoldOut;
    if (isLimitReached) return "You have run out of purchases";
    if (Purchases::IsOrderedInAnotherProduct(*product)) return "Purchase Pending";
    const bool hasStore = Game().GetService<IPurchaseService>();
    return hasStore ? nullptr : "The store is not available";
}

void OrderFromStore(const std::string& productId) {
    currentOrder = {.Product = productId, .Scene = SceneRoot::GetCurrent()};
    const bool isOrdered = Game().GetService<IPurchaseService>()->Purchase(productId);
    if (isOrdered) return;
    currentOrder = {};
    ShowToast("The store is not available");
}
}  // namespace

void Checkout::StartPurchase(const std::string& productId) {
    if (const char* problem = FindPurchaseProblem(productId)) {
        ShowToast(problem);
        return;
    }
    const bool isSecondTap = Game().GetService<IPurchaseService>()->IsBusy();
    if (isSecondTap) return;  // the spinner already shows that an order is open
    // If the saved games on this device and on the server differ, the player first chooses one of them. The other one
    // would not contain the goods.
    auto retry = [productId] { StartPurchase(productId); };
    const bool mustChooseSaveFirst = CloudSaveOffer::AskToResolveSaveConflict(retry);
    if (!mustChooseSaveFirst) OrderFromStore(productId);
}
