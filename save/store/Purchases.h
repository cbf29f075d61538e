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
GrantResult Grant(const Payment& payment);
// Whether the payment still has to be granted to the current player.
bool IsGrantPending(const Payment& payment);
// Whether analytics has yet to receive this purchase, for example because the game crashed right after it.
bool IsUnreported(const std::string& transaction);
// Marks the purchase as reported to analytics. The mark is saved with the next write.
void MarkAsReported(const std::string& transaction);
// Restores purchased goods that are missing, for example after a cloud save was loaded. Rewards are restored only in
// the saved game in which they were bought, and without tokens of past event periods.
void RestoreMissing();
// Makes `toPlayer` an additional owner of all payments of `fromPlayer`.
void TransferPayments(const std::string& fromPlayer, const std::string& toPlayer);
// Restores all permanent goods that the player has bought on this device, and all active memberships.
void RestoreAll();
// Returns all payments that were granted to the player on this device, and event payments from other devices. Excludes
// gift codes that were redeemed in another saved game.
std::vector<Payment> GetGrantedPayments();
// Returns what a payment grants, including the promised rewards. Returns nullopt if no table contains the product.
std::optional<PurchaseProcess> GetProcess(const Payment& payment);
// Copies the event periods from the event records to all stored payments.
void UpdateEventPeriods();

// Creates the text for a new order. It contains the reward that the shop currently shows. `identities` are the sign-in
// identities of the buyer's account.
std::string MakeOrderText(const std::string& product, const std::vector<std::string>& identities);
// Stores an order before the game contacts the store. If the payment fails, call EndOrder() to remove the order.
// `order` must be unique.
void BeginOrder(const std::string& product, const std::string& order);
void EndOrder(const std::string& order);
// Removes all orders that are not in the list. Called after a restart with the orders that the store still knows.
void KeepOnlyOrders(const std::vector<std::string>& orders);
// Whether the product was ordered but not yet granted.
bool IsOrderPending(const std::string& product);
// Whether a pending order for another product includes the same pass or pet. The player would pay for it twice.
bool IsIncludedInPendingOrder(const PurchaseProcess& process);

// Corrects the times of payments that were stored while the clock was wrong.
void CorrectTimes(const UncertainPeriod& period);

// Whether the product would grant doubled diamonds, as the player's first purchase of diamonds does. Only one pending
// order at a time can have doubled diamonds.
bool IsFirstGemPurchase(const std::string& product);

}  // namespace Purchases
