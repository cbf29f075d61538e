#pragma once
#include "services/store/Purchaser.h"

// A store that says what the test makes it say.
struct Puppeteer : IPurchase {
    IPurchaseListener* Game = nullptr;
    std::vector<StoreProduct> Sold;
    std::vector<std::string> Finished, Orders;
    std::vector<PurchaseComplete> Paid;  // and not finished: it tells of it again when it is asked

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
