#pragma once
#include "engine/base/Event.h"
#include "save/events/Payment.h"
#include "save/store/PurchaseProcess.h"

struct UncertainPeriod;

// Posted when a payment was granted. Contains the granted goods, with all random rewards drawn. For products,
// PurchaseRewarded follows.
EVENT(PurchaseGranted, 1404, const PurchaseProcess&)

// Posted when the saved game has received goods of an earlier payment. The cloud save must be updated, so that the
// player's other devices receive them too.
EVENT(PurchaseNotInCloudSave, 1409)

enum class GrantResult {
    Granted,
    GrantedBefore,          // on this or another device
    Impossible,             // the product is in no table
    BelongsToAnotherPlayer  // the store keeps the payment for the player who placed the order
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
// Whether the goods of the payment have not been granted yet and belong to the current player.
bool IsGrantPending(const Payment& payment);
// Whether analytics has yet to receive this purchase, for example because the game crashed right after it.
bool IsUnreported(const std::string& transaction);
// Marks the purchase as reported to analytics. The mark is saved with the next write.
void MarkAsReported(const std::string& transaction);
// Restores purchased goods that are missing after a cloud save was loaded or another player has continued this saved
// game. Rewards are restored only in the saved game in which they were bought. Tokens of past event periods are not
// restored.
void RestoreMissing();
// Makes all payments of `fromPlayer` also belong to `toPlayer`.
void TransferPayments(const std::string& fromPlayer, const std::string& toPlayer);
// Restores everything permanent that the player has bought on this device, and memberships that are still active.
void RestoreAll();
// Returns all payments that were granted to the player, oldest first. Includes payments from other saved games on this
// device, except for gift codes, and event payments from other devices.
std::vector<Payment> GetGrantedPayments();
// Returns what a payment grants, with the rewards that the player saw when ordering. Returns nullopt if the product is
// in no table.
std::optional<PurchaseProcess> GetProcess(const Payment& payment);
// Updates the event periods of all stored payments from the event records.
void UpdateEventPeriods();

// Returns the text for a new order of the product. It contains the reward that the shop shows now. `identities` are
// those of the buyer's account, see OrderText.
std::string MakeOrderText(const std::string& product, const std::vector<std::string>& identities);
// Stores an order before the game contacts the store. EndOrder() removes it if the payment has failed. Each order has a
// unique text, so that a payment always grants what the player saw for that order.
void BeginOrder(const std::string& product, const std::string& order);
void EndOrder(const std::string& order);
// Removes all orders except these, which the store still knows after a restart.
void KeepOnlyOrders(const std::vector<std::string>& orders);
// Whether the product was ordered but not yet granted.
bool IsOrderPending(const std::string& product);
// Whether a pending order for another product includes the same pass or pet, so that the player would pay for it twice.
bool IsIncludedInPendingOrder(const PurchaseProcess& process);

// Corrects the times of payments that were stored while the clock was wrong.
void CorrectTimes(const UncertainPeriod& period);

// Whether the product would grant doubled diamonds, as the player's first diamond purchase does. Only one pending order
// at a time can have doubled diamonds; if it fails, the next one has them.
bool IsFirstGemPurchase(const std::string& product);

}  // namespace Purchases
