#pragma once
#include <string>
#include <vector>

#include "content/store/Product.h"

ENUM(InitializationStatus, Ready, NotReady)
// Why a purchase has not been paid.
ENUM(PurchaseStatus, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, UserCancelled = 4,
     PaymentDeclined, DuplicateTransaction, Unknown)

// A product as the store sells it in the player's country.
struct StoreProduct {
    std::string Id;
    double LocalizedPrice = 0;
    std::string IsoCurrencyCode;
    std::string LocalizedPriceString;
};

struct PurchaseInitialize {
    InitializationStatus Status = InitializationStatus::NotReady;
    std::vector<std::string> Unfinished;  // orders that began in an earlier run and are not over
};

struct PurchaseComplete {
    std::string ProductId;
    std::string Receipts;  // a Receipt as JSON
};

struct Receipt {
    std::string ProductId;
    std::string TransactionID, OrderId;  // the store's number for the purchase is one of these
    std::string Payload;                 // the order that it pays
    bool Sandbox = false;                // it was a test
    FIELDS(ProductId, TransactionID, OrderId, Payload, Sandbox)
};

struct PurchaseError {
    std::string ProductId;
    PurchaseStatus ErrorType = PurchaseStatus::Unknown;
    std::string Order;
    bool MayBePaid = false;  // all the same, at any later time
};

// What a store tells the game, always on the main thread.
class IPurchaseListener {
public:
    virtual ~IPurchaseListener() = default;
    virtual void PurchaseInitialized(const PurchaseInitialize& start) = 0;
    // The store is about to be asked: said within Purchase, so that the order is noted before anything can be paid.
    virtual void PurchaseProcessing(const std::string& productId, const std::string& order) = 0;
    // Something is paid. It may be said twice, and is said at every start until the purchase is finished.
    virtual void PurchaseCompleted(const PurchaseComplete& purchase) = 0;
    virtual void PurchaseFailed(const PurchaseError& error) = 0;
};

// A store that takes money for the game: what the adapter of a platform fills.
class IPurchase {
public:
    virtual ~IPurchase() = default;

    // Registers the catalogue. From now on the listener is told what happens.
    virtual void InitializePurchasing(const std::vector<ProductEntity>& catalogue, IPurchaseListener& listener) = 0;
    virtual bool IsInitialized() const = 0;
    // Empty until the store is ready.
    virtual const std::vector<StoreProduct>& Products() const = 0;
    // Begins a purchase. The order is a short text of the game's own, and comes back with all that is told of it, on
    // each of his devices. For a product that the store does not sell, nothing is told.
    virtual void Purchase(const std::string& productId, const std::string& order) = 0;
    // Whether the store's own dialog waits for the player.
    virtual bool IsDialogOpen() const = 0;
    // The goods are safely the player's: the store may forget this purchase. Before that, some stores do not sell the
    // same product again, and some give the money back after a few days.
    virtual void Finish(const std::string& transactionId) = 0;
    // Has all that is paid and not finished told again.
    virtual void RestorePurchases() = 0;
};
