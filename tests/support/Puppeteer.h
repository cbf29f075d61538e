#pragma once
#include "services/store/Purchaser.h"

// A fake store whose products and payments the test controls.
struct Puppeteer : IPurchase {
    IPurchaseListener* Game = nullptr;
    std::vector<StoreProduct> Sold;
    std::vector<std::string> Finished, Orders;
    // Payments that the game has not finished. RestorePurchases() reports them again.
    std::vector<PurchaseComplete> Paid;

    void InitializePurchasing(const std::vector<ProductEntity>&, IPurchaseListener& game) override { Game = &game; }
    bool IsInitialized() const override { return Game; }
    const std::vector<StoreProduct>& Products() const override { return Sold; }
    void Purchase(const std::string& id, const std::string& order) override {
        Orders.push_back(order);
        Game->PurchaseProcessing(id, order);
    }
    bool IsDialogOpen() const override { return false; }
    void Finish(const std::string& transaction) override { Finished.push_back(transaction); }
    void RestorePurchases() override {
        for (const PurchaseComplete& paid : Paid) Game->PurchaseCompleted(paid);
    }
};

inline std::string ReceiptOf(const std::string& product, const std::string& transaction = "7",
                             const std::string& order = "") {
    return ToJson(WriteValue(Receipt{.ProductId = product, .OrderId = transaction, .Payload = order}));
}
