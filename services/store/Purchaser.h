#pragma once
#include <string>
#include <vector>

#include "content/store/Product.h"

ENUM(InitializationStatus, Ready, NotReady)
// The reason why a purchase failed.
ENUM(PurchaseStatus, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, UserCancelled = 4,
     PaymentDeclined, DuplicateTransaction, Unknown)

// A product with the store's price in the player's country.
struct StoreProduct {
    std::string Id;
    double LocalizedPrice = 0;
    std::string IsoCurrencyCode;
    std::string LocalizedPriceString;
};

struct PurchaseInitialize {
    InitializationStatus Status = InitializationStatus::NotReady;
    std::vector<std::string> Unfinished;  // orders from earlier sessions that are still open
};

struct PurchaseComplete {
    std::string ProductId;
    std::string Receipts;  // a Receipt, converted to JSON
};

struct Receipt {
    std::string ProductId;
    std::string TransactionID, OrderId;  // identify the purchase at the store; only one of them is set
    std::string Payload;                 // the text of the order, as passed to Purchase()
    bool Sandbox = false;                // whether this was a test purchase
    FIELDS(ProductId, TransactionID, OrderId, Payload, Sandbox)

    const std::string& GetPurchaseId() const { return TransactionID.empty() ? OrderId : TransactionID; }
};

struct PurchaseError {
    std::string ProductId;
    PurchaseStatus ErrorType = PurchaseStatus::Unknown;
    std::string Order;
    bool MayBePaid = false;  // whether the payment can still succeed later
};

// Receives events from a store, always on the main thread.
class IPurchaseListener {
public:
    virtual ~IPurchaseListener() = default;
    virtual void PurchaseInitialized(const PurchaseInitialize& result) = 0;
    // Called by IPurchase::Purchase() before the payment can start, so that the game can record the order first.
    virtual void PurchaseProcessing(const std::string& productId, const std::string& order) = 0;
    // Called after a payment. The store may repeat the call, and does so at each start until the game calls Finish().
    virtual void PurchaseCompleted(const PurchaseComplete& purchase) = 0;
    virtual void PurchaseFailed(const PurchaseError& error) = 0;
};

// Interface of a store that sells products for money. Each platform has its own implementation.
class IPurchase {
public:
    virtual ~IPurchase() = default;

    // Registers the catalog's products. After this call, the listener receives all events.
    virtual void InitializePurchasing(const std::vector<ProductEntity>& catalogue, IPurchaseListener& listener) = 0;
    virtual bool IsInitialized() const = 0;
    // Returns an empty list until the store is ready.
    virtual const std::vector<StoreProduct>& Products() const = 0;
    // Starts a purchase. The store attaches the text `order` to all events of the purchase, even if the player receives
    // them on another device. Does nothing if the store does not sell the product.
    virtual void Purchase(const std::string& productId, const std::string& order) = 0;
    // Whether the store's dialog is open and waits for the player.
    virtual bool IsDialogOpen() const = 0;
    // Marks a purchase as finished. Call this after its goods have been saved. Until then, some stores do not sell the
    // same product again, and some refund the payment after a few days.
    virtual void Finish(const std::string& transactionId) = 0;
    // Reports all purchases again that are paid but not finished.
    virtual void RestorePurchases() = 0;
};
