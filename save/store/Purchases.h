#pragma once
#include "save/store/PurchaseProcess.h"

// A payment: the store's number for it, or the gift code that stands in for one, and what it was for.
struct PaidPurchase {
    std::string Transaction, Product;
    FIELDS(Transaction, Product)
};

// What a payment has brought, with all drawn that its row leaves open. PurchaseRewarded follows.
EVENT(PurchaseGranted, 1404, const PurchaseProcess&)

enum class GrantResult {
    Granted,
    GrantedBefore,  // nothing has changed
    Impossible      // no row says what it brings; it stays pending
};

// The books of what the player has paid for. They stay on this device and need no scene.
namespace Purchases {

// Notes the payment, then gives its goods and strikes the note in one write: whenever the game dies, they come once.
GrantResult Grant(const PaidPurchase& purchase);
// It is granted, and those who count the game's income have not heard of it: the game may have died in between.
bool IsUnreported(const PaidPurchase& purchase);
// They have now. It is written with whatever is written next.
void NoteReported(const PaidPurchase& purchase);
// Whether all that was granted has reached the disk. Until then a store must not forget it.
bool IsKept();
// What is paid and not yet granted.
std::vector<PaidPurchase> Pending();

// A product is ordered from the moment the store is asked until it is granted or will never be paid.
void BeginOrder(const std::string& product);
void EndOrder(const std::string& product);
// Exactly these are ordered, as the store knows best after a restart.
void SetOrdered(const std::vector<std::string>& products);
// Ordered or pending: what it brings must not shrink meanwhile.
bool IsUnderWay(const std::string& product);

// His first diamonds come twice.
bool IsFirstGem();

}  // namespace Purchases
