#pragma once
#include "engine/base/Event.h"
#include "framework/Architecture.h"
#include "save/events/Payment.h"
#include "services/store/Purchaser.h"

// Events of a purchase. PurchaseProcessing is always followed by PurchaseCompleted or PurchaseFailed. A purchase that
// failed because the store did not respond can still complete later, at any time. If the game crashes right after
// PurchaseCompleted, the event is posted again after the next start, with the same receipt.
EVENT(PurchaseProcessing, 1401, const std::string&)  // the product's ID
EVENT(PurchaseCompleted, 1402,
      const PurchaseComplete&)  // posted when the player has paid and received the goods
EVENT(PurchaseFailed, 1403, const PurchaseError&)

// Sells products for money. Screens call Checkout::StartPurchase() instead.
class IPurchaseService : public IService {
public:
    // Returns the store's data of a product. Returns nullptr if the store is not ready or does not sell the product.
    virtual const StoreProduct* GetProduct(const std::string& productId) const = 0;
    // Returns the product's row in the catalog, or an empty row if it does not exist.
    virtual ProductEntity GetProductData(const std::string& productId) const = 0;
    // Returns the store's price, or the catalog's price if the store has none. The product must exist in the catalog.
    virtual double GetPriceDecimal(const std::string& productId) const = 0;
    // Returns the symbol of the price's currency, or the currency's code if it has no symbol.
    virtual std::string GetCurrencyCode(const std::string& productId) const = 0;
    // Returns the price as formatted by the store, or the catalog's price, such as "4.99$".
    virtual std::string GetPriceString(const std::string& productId) const = 0;

    // Starts a purchase. Returns false, without any event, if the store is not ready or does not sell the product.
    virtual bool Purchase(const std::string& productId) = 0;
    // Whether the player is waiting for the store. Do not start another purchase while this returns true.
    virtual bool IsBusy() const = 0;
    // Asks the store to report earlier purchases again.
    virtual void Restore() = 0;
};

// Grants the goods of each payment exactly once. A purchase remains unfinished at the store until its goods are saved.
// The store reports unfinished purchases again at each start, and when another player signs in.
class PurchaseService : public IPurchaseService, private IPurchaseListener {
public:
    static constexpr double StoreTimeout = 20;  // seconds after which an order fails if the store does not respond

    // Uses the game's default store.
    PurchaseService();
    explicit PurchaseService(std::unique_ptr<IPurchase> store) : store(std::move(store)) {}

    // Returns a product's price as shown to players, such as "$4.99". With a discount, returns the price before the
    // discount.
    static std::string FormatPriceBeforeDiscount(const std::string& productId, int discountPercent = 0);
    // Returns a product's current price as shown to players, such as "$4.99".
    static std::string FormatPrice(const std::string& productId) { return FormatPriceBeforeDiscount(productId, 0); }

    // Connects to the store as soon as the catalog and the player's records have been loaded.
    Task<> OnInit(Architecture&) override;
    const StoreProduct* GetProduct(const std::string& productId) const override;
    ProductEntity GetProductData(const std::string& productId) const override;
    double GetPriceDecimal(const std::string& productId) const override;
    std::string GetCurrencyCode(const std::string& productId) const override;
    std::string GetPriceString(const std::string& productId) const override;
    bool Purchase(const std::string& productId) override;
    bool IsBusy() const override { return awaitedOrder != nullptr; }
    void Restore() override;
    void OnUpdate() override;

private:
    void ConnectToStore();
    void PurchaseInitialized(const PurchaseInitialize& result) override;
    void PurchaseProcessing(const std::string& productId, const std::string& orderText) override;
    void PurchaseCompleted(const PurchaseComplete& purchase) override;
    void PurchaseFailed(const PurchaseError& error) override;
    void RejectPayment(const Payment& payment);
    Task<> ProcessLatePayment(PurchaseComplete purchase);
    void ProcessPayment(const PurchaseComplete& purchase);
    void FinishPurchase(const PurchaseComplete& purchase, const std::string& transactionId);
    void RetryPaymentsAfterPlayerChange();
    void RestorePostponedPurchases();
    void PostponeGrant(const Payment& payment);
    Task<> FailAwaitedOrderAfterTimeout();
    void StopWaitingForPayment(PurchaseStatus reason);
    bool ShouldNotifyPlayer(const PurchaseError& error) const;
    bool IsAwaitingPayment(const std::string& productId) const {
        return awaitedOrder && awaitedOrder->Product == productId;
    }

    std::shared_ptr<IPurchase> store;
    std::optional<Subscription> loadListener;
    // The order that the player is waiting for. A payment of an earlier order for the same product also completes this
    // order.
    struct Order {
        std::string Product, Id;
    };
    std::shared_ptr<const Order> awaitedOrder;
    // Whether a payment waits for another player to sign in, or for the player to choose which progress to keep.
    bool hasPostponedPayments = false;
    std::string lastReceiverIds;  // result of GetReceiverIds() in the previous step; only updated while payments wait
};
