/*
 * Records what the game asks of the store and lets a test play the store's side through the
 * listener in Game. InitializePurchasing() has to run first, because purchases and restoring
 * dereference that listener.
 */
#pragma once
#include "services/store/Purchaser.h"

// A fake store whose products and payments the test controls.
struct FakeStore : IPurchase {
    IPurchaseListener* Game = nullptr;
    std::vector<StoreProduct> AvailableProducts;
    std::vector<std::string> Finished, Orders;
    // Payments that the game has not finished. RestorePurchases() reports them again.
    std::vector<PurchaseComplete> UnfinishedPayments;

    void InitializePurchasing(const std::vector<ProductEntity>&, IPurchaseListener& game) override { Game = &game; }
    bool IsInitialized() const override { return Game; }
    const std::vector<StoreProduct>& Products() const override { return AvailableProducts; }
    // Reports only that the payment is in progress. The test completes it by calling Game itself.
    void Purchase(const std::string& productId, const std::string& order) override {
        Orders.push_back(order);
        Game->PurchaseProcessing(productId, order);
    }
    bool IsDialogOpen() const override { return false; }
    // Leaves UnfinishedPayments as it is; the test decides what a later restore reports.
    void Finish(const std::string& transaction) override { Finished.push_back(transaction); }
    void RestorePurchases() override {
        for (const PurchaseComplete& payment : UnfinishedPayments) Game->PurchaseCompleted(payment);
    }
};

// The transaction goes into OrderId, while the order goes into Payload.
inline std::string MakeReceipt(const std::string& product, const std::string& transaction = "7",
                               const std::string& order = "") {
    return ToJson(MakeValue(Receipt{.ProductId = product, .OrderId = transaction, .Payload = order}));
}
