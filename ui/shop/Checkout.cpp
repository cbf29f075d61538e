// Sells products for real money. StartPurchase() only orders a product. These events tell what happens next:
// 1. On::PurchaseProcessing: the player confirms the order in the store's own dialog. A spinner covers the game.
// 2. On::PurchaseFailed, if there was no payment. The purchase ends here.
// 3. On::PurchaseGranted: the player has received the goods, and the game shows them. A payment can take days, so the
//    player may have left the screen. Then the menu shows the goods later, see UnseenPurchases.h.
// 4. On::PurchaseRewarded: follows immediately, when all screens have been updated.
#include "ui/shop/Checkout.h"

#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "save/store/Purchases.h"
#include "services/store/PurchaseService.h"
#include "ui/settings/CloudSaveOffer.h"
#include "ui/shop/CurrentOrder.h"
#include "ui/shop/PurchasedGoods.h"
#include "ui/shop/UnseenPurchases.h"

namespace {
const char* GetErrorTerm(PurchaseStatus status) {
    if (status == PurchaseStatus::ExistingPurchasePending) return "Purchase Pending";
    if (status == PurchaseStatus::Unknown) return "Purchase Unanswered";
    return "Purchase Failed";
}

// Tells the player why the goods do not arrive now. Plays the sound of a refusal only if the payment can no longer
// succeed.
void ShowProblem(const std::string& translationKey) {
    const bool mayStillSucceed = translationKey == "Purchase Pending" || translationKey == "Purchase Unanswered";
    if (mayStillSucceed) ShowNotice(translationKey);
    else ShowToast(translationKey);
}

// Shows an error, and lets the player continue. If the payment succeeds later, the menu shows the purchased goods.
void ShowFailure(const PurchaseError& error) {
    CurrentOrder::End(error.ProductId);
    ShowProblem(GetErrorTerm(error.ErrorType));
}

// Shows the goods if the player is still where the purchase has started. Otherwise, the menu shows them later. Until
// the player has seen them, they are in the list of unseen purchases, because the game may crash.
void ShowNowOrLater(const PurchaseProcess& purchase) {
    const std::vector<UnseenPurchases::Delivery> deliveries = UnseenPurchases::Add(purchase);
    if (!CurrentOrder::IsPlayerWaitingFor(purchase.Product)) return;
    ShowPurchasedGoods(purchase);
    UnseenPurchases::RemoveAfterGlance(deliveries);
}

const Subscription subscriptions[] = {
    On::PurchaseProcessing.Listen([](const std::string&) { CurrentOrder::ShowSpinnerUntilEnd(); }),
    On::PurchaseFailed.Listen(ShowFailure),
    On::PurchaseGranted.Listen(ShowNowOrLater),
    On::PurchaseRewarded.Listen(CurrentOrder::End),
};

// Returns the text key of the reason why the player cannot buy the product. Returns nullopt if the player can buy it.
// Does not check for a pending order of the same product, because the store reports such an order itself.
std::optional<std::string> FindPurchaseProblem(const std::string& productId) {
    const std::optional<PurchaseProcess> purchase = PurchaseProcessFactory::CreateReward(productId);
    if (!purchase) return "Purchase Failed";  // there is no such product
    if (purchase->IsSoldOut) return "You have run out of purchases";
    if (Purchases::IsOrderedInAnotherProduct(*purchase)) return "Purchase Pending";
    const bool hasStore = Game().GetService<IPurchaseService>();
    if (!hasStore) return "The store is not available";
    return std::nullopt;
}

void OrderFromStore(const std::string& productId) {
    CurrentOrder::Start(productId);
    const bool isOrdered = Game().GetService<IPurchaseService>()->Purchase(productId);
    if (isOrdered) return;
    CurrentOrder::End(productId);
    ShowToast("The store is not available");
}
}  // namespace

void Checkout::StartPurchase(const std::string& productId) {
    if (const std::optional<std::string> problem = FindPurchaseProblem(productId)) {
        ShowProblem(*problem);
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
