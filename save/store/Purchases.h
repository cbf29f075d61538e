#pragma once
#include "engine/base/Event.h"
#include "save/events/Payment.h"
#include "save/store/PurchaseProcess.h"

struct UncertainPeriod;

// Posted after a payment was granted. Contains the granted goods, including the results of random rewards.
EVENT(PurchaseGranted, 1404, const PurchaseProcess&)

// Posted when the saved game has received goods of an earlier payment. The cloud save must be updated, so that the
// player's other devices receive them as well.
EVENT(PurchaseNotInCloudSave, 1409)

enum class GrantResult {
    Granted,
    GrantedBefore,          // the goods were already granted on this or another device
    Impossible,             // no table contains the product
    BelongsToAnotherPlayer  // the payment belongs to another player, for whom the store keeps it open
};

// Stores all orders and payments of this device, and grants the purchased goods. The store keeps a payment open until
// its goods have been granted, so that a crash or a lost device costs the player nothing.
//
//              | after a crash             | after loading a cloud save       | after the player has signed out
//     Ordered  | the store still knows it  | granted in the loaded saved game | waits for the account to sign in
//     Granted  | unchanged                 | missing goods are restored       | the goods stay with the account
namespace Purchases {

// Grants the goods of a payment and marks it as granted in a single write, so that a crash can neither lose nor
// duplicate them.
GrantResult GrantPurchase(const Payment& reportedPayment);
// Whether the payment still has to be granted to the current player.
bool IsGrantPending(const Payment& reportedPayment);
// Whether analytics has yet to receive this purchase, for example because the game crashed right after it.
bool NeedsAnalyticsReport(const std::string& transactionId);
// Marks the purchase as reported to analytics. The mark is saved with the next write.
void MarkAsReportedToAnalytics(const std::string& transactionId);
// Restores purchased goods that are missing, for example after a cloud save was loaded. Rewards are restored only in
// the saved game in which they were bought, and without tokens of past event periods.
void RestoreMissingPurchases();
// Makes `additionalOwnerId` an additional owner of all payments of `currentOwnerId`.
void AddOwnerToPayments(const std::string& currentOwnerId, const std::string& additionalOwnerId);
// Restores all permanent goods that the player has bought on this device, and all active memberships.
void RestorePermanentPurchases();
// Returns all payments whose goods belong to the current player: the payments that this device has stored, and payments
// from other devices that the saved game contains in its event records. Excludes gift codes that were redeemed in
// another saved game, because each saved game can redeem a code itself.
std::vector<Payment> GetPaymentsWithGrantedGoods();
// Returns what a payment grants, including the promised rewards. Returns nullopt if no table contains the product.
std::optional<PurchaseProcess> FindPurchaseProcess(const Payment& payment);
// Copies the event periods from the event records to all stored payments.
void UpdateEventPeriodsOfPayments();

// Creates the text for a new order. The text contains the reward that the shop currently shows. `buyerIdentities` are
// the sign-in identities of the buyer's account.
std::string CreateOrderPayload(const std::string& productId, const std::vector<std::string>& buyerIdentities);
// Stores an order before the game contacts the store. If the payment fails, call RemoveFailedOrder() to remove the
// order. `orderPayload` must be unique.
void SaveNewOrder(const std::string& productId, const std::string& orderPayload);
void RemoveFailedOrder(const std::string& orderPayload);
// Removes all orders that are not in the list. Called after a restart with the orders that the store still knows.
void RemoveOrdersExcept(const std::vector<std::string>& openOrders);
// Whether the product was ordered but not yet granted.
bool IsOrderPending(const std::string& productId);
// Whether the player has already ordered another product that contains the same pass or pet. The player would pay for
// this pass or pet twice.
bool IsOrderedInAnotherProduct(const PurchaseProcess& purchase);

// Corrects the times of payments that were stored while the clock was wrong.
void CorrectPaymentTimes(const UncertainPeriod& period);

// Whether the product would grant doubled diamonds, as the player's first purchase of diamonds does. Only one pending
// order at a time can have doubled diamonds.
bool IsFirstGemPurchase(const std::string& productId);

}  // namespace Purchases
