#pragma once
#include "engine/base/Event.h"
#include "framework/Architecture.h"
#include "save/events/Payment.h"
#include "services/store/Purchaser.h"

// The course of a purchase. Each PurchaseProcessing ends in one of the two others; a purchase that has failed for want
// of an answer may complete all the same, later and in any scene. If the game dies right after PurchaseCompleted, that
// comes again at the next start, with the same receipt.
EVENT(PurchaseProcessing, 1401, const std::string&)      // the product
EVENT(PurchaseCompleted, 1402, const PurchaseComplete&)  // it is paid, and its goods are the player's
EVENT(PurchaseFailed, 1403, const PurchaseError&)

// All that is sold for money. Screens sell through Checkout::StartPurchase.
class IPurchaseService : public IService {
public:
    // What the store says of a product; nothing while it is not ready, or if it does not know it.
    virtual const StoreProduct* GetProduct(const std::string& id) const = 0;
    // The catalogue's row; an empty one if there is none.
    virtual ProductEntity GetProductData(const std::string& id) const = 0;
    // The store's price, else the catalogue's, which must have one.
    virtual double GetPriceDecimal(const std::string& id) const = 0;
    // What stands before that price: the sign of its currency, or the code of one without.
    virtual std::string GetCurrencyCode(const std::string& id) const = 0;
    // The price as the store writes it, else as the catalogue does: "4.99$".
    virtual std::string GetPriceString(const std::string& id) const = 0;

    // Begins a purchase. False, and no event follows: the store is not ready, or does not sell that.
    virtual bool Purchase(const std::string& id) = 0;
    // Whether the player waits for the store just now: no other purchase is to begin meanwhile.
    virtual bool IsBusy() const = 0;
    // Asks the store for earlier purchases.
    virtual void Restore() = 0;
};

// Stands between a store and the player's records: what is paid is granted, and only once. Until then it stays open at
// the store, which tells of it again: at each start, and as soon as another player may have it.
class PurchaseService : public IPurchaseService, private IPurchaseListener {
public:
    static constexpr double StoreTimeout = 20;  // seconds that a store may stay silent about an order

    // Over the store that this game has.
    PurchaseService();
    explicit PurchaseService(std::unique_ptr<IPurchase> store) : store(std::move(store)) {}

    // What a product costs, as players read it: "$4.99". With a cut in percent: what it cost before that.
    static std::string GetPrice(const std::string& productId, int discountPercent = 0);

    // The store is asked once the catalogue and the player's records are loaded.
    Task<> OnInit(Architecture&) override;
    const StoreProduct* GetProduct(const std::string& id) const override;
    ProductEntity GetProductData(const std::string& id) const override;
    double GetPriceDecimal(const std::string& id) const override;
    std::string GetCurrencyCode(const std::string& id) const override;
    std::string GetPriceString(const std::string& id) const override;
    bool Purchase(const std::string& id) override;
    bool IsBusy() const override { return awaited != nullptr; }
    void Restore() override;
    void OnUpdate() override;

private:
    void Connect();
    void PurchaseInitialized(const PurchaseInitialize& start) override;
    void PurchaseProcessing(const std::string& productId, const std::string& order) override;
    void PurchaseCompleted(const PurchaseComplete& purchase) override;
    void PurchaseFailed(const PurchaseError& error) override;
    Task<> DeliverLate(PurchaseComplete purchase);
    void Deliver(const PurchaseComplete& purchase);
    void LeaveUnfinished();
    void PostponeGrant(const Payment& payment);
    Task<> WaitForStore(std::string order);
    bool IsAwaited(const std::string& productId) const { return awaited && awaited->Product == productId; }

    std::shared_ptr<IPurchase> store;
    std::optional<Subscription> loading;
    // What the player waits for, though an earlier order may bring it.
    struct Order {
        std::string Product, Id;
    };
    std::shared_ptr<const Order> awaited;
    // Who is here, while something that is paid is not for him; nobody while he has to choose which progress stays.
    std::optional<std::string> keptFrom;
};
