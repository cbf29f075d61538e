#pragma once
#include "engine/base/Event.h"
#include "save/events/Payment.h"
#include "save/store/PurchaseProcess.h"

struct UncertainPeriod;

// What a payment has brought, with all drawn that its row leaves open. PurchaseRewarded follows if it is a product.
EVENT(PurchaseGranted, 1404, const PurchaseProcess&)

// His other devices must know, too: this progress has got something that was paid for earlier.
EVENT(PurchaseNotInCloudSave, 1409)

enum class GrantResult {
    Granted,
    GrantedBefore,          // here or on another device
    Impossible,             // no row says what it brings
    BelongsToAnotherPlayer  // the store keeps it for the player who has ordered it
};

// The book of all that is ordered or was paid for on this device. It needs no scene. What is paid stays open at the
// store until its goods are the player's: so they come, whatever becomes of this device.
//
//            | what a crash does to it      | a cloud copy is taken            | he has signed out
//   Ordered  | the store still knows of it  | it comes into that progress      | it waits until he is back
//   Granted  | nothing                      | what the copy lacks comes again  | what it brought stays his
namespace Purchases {

// Gives the goods of what is paid and notes it in one write: whenever the game dies, they come once.
GrantResult Grant(const Payment& payment);
// Whether they are still to come, and for whoever plays here.
bool IsGrantPending(const Payment& payment);
// Those who count the game's income have not heard of it: the game may have died in between.
bool IsUnreported(const std::string& transaction);
// They have now. It is written with whatever is written next.
void MarkAsReported(const std::string& transaction);
// Another copy of the progress is here, or another player goes on with this one. What he has paid for in this progress
// comes again if it is missing, as he has just given up what he had from it; but what belonged to an event's turn has
// ended with that.
void RestoreMissing();
// What is the one's is the other's from now on, too.
void TransferPayments(const std::string& fromPlayer, const std::string& toPlayer);
// Gives back all that was ever paid for on this device and is the player's for good, or still runs.
void RestoreAll();
// All that this device has granted to the player, the first one first, also in other progresses, but for gifts there.
// Of what another device has granted, those that belong to an event.
std::vector<Payment> GetGrantedPayments();
// What it brings, with the reward that he was shown; nothing for a product that no table has.
std::optional<PurchaseProcess> GetProcess(const Payment& payment);
// Each belongs to the turns whose records have noted it.
void UpdateEventPeriods();

// The text of an order for that product, as he is shown it now. For the identities see OrderText.
std::string MakeOrderText(const std::string& product, const std::vector<std::string>& identities);
// A product is ordered from the moment the store is asked until its goods are his, or never will be. Each order has a
// text of its own: whichever of several is paid, he gets what he was shown for that one.
void BeginOrder(const std::string& product, const std::string& order);
void EndOrder(const std::string& order);
// All but these have come to nothing, as the store knows best after a restart.
void KeepOnlyOrders(const std::vector<std::string>& orders);
// Ordered, and not yet granted.
bool IsOrderPending(const std::string& product);
// An order for something else is to bring the same pass, or the same pet. Who pays for it now would pay twice.
bool IsIncludedInPendingOrder(const PurchaseProcess& process);

// Moves what was noted while the clock was wrong.
void CorrectTimes(const UncertainPeriod& period);

// His first diamonds come twice: each pack brings what it showed when he ordered it. If that order comes to nothing,
// the next one brings them twice.
bool IsFirstGemPurchase(const std::string& product);

}  // namespace Purchases
