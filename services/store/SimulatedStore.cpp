// A stand-in for an app store. Like a real one, it keeps an order until the game has finished it, and reports paid
// orders again after a restart. SimulatedPayments.cpp decides how payments end.
#include "services/store/SimulatedStore.h"

#include "engine/device/Preferences.h"
#include "framework/Texts.h"
#include "services/analytics/Journal.h"
#include "services/store/SimulatedPayments.h"
#include "services/store/StoreDialog.h"

namespace {
StoreProduct CreateStoreProduct(const ProductEntity& catalogRow) {
    // Rounds to whole cents, so that the number and the displayed text agree: 4.987 * 100 = 498.7
    // becomes 499, which gives 4.99.
    const double price = std::round(catalogRow.Price * 100.) / 100;
    return {.Id = catalogRow.Id,
            .LocalizedPrice = price,
            .IsoCurrencyCode = "USD",
            .LocalizedPriceString = "$" + MathHelper::PriceShow(price)};
}

class SimulatedStore : public IPurchase {
public:
    void InitializePurchasing(const std::vector<ProductEntity>& catalog, IPurchaseListener& newListener) override {
        listener = &newListener;
        // Constructed only here, because the payments need the listener from the start.
        payments.emplace(newListener);
        for (const ProductEntity& row : catalog) products.push_back(CreateStoreProduct(row));
        // The products are filled in by now, so the listener can read them during this call. Paid
        // orders are repeated before pending ones resume; the other way round, a payment that
        // completes at once could be reported twice.
        ReportInitialized();
        payments->RepeatReports();
        payments->ResumePendingPayments();
    }

    bool IsInitialized() const override { return listener; }
    const std::vector<StoreProduct>& Products() const override { return products; }
    bool IsDialogOpen() const override { return IsStoreDialogOpen(); }

    void Purchase(const std::string& productId, const std::string& payload) override {
        const auto product = std::ranges::find(products, productId, &StoreProduct::Id);
        // Also covers calls before initialization: the product list is still empty then, so the
        // null listener is not touched.
        if (product == products.end()) return;
        Journal::Write("Store", "purchase", {{"product", productId}});
        listener->PurchaseProcessing(productId, payload);
        payments->StartPayment(*product, payload);
    }

    void Finish(const std::string& transactionId) override {
        Journal::Write("Store", "finish", {{"transaction", transactionId}});
        // Once the order is gone, RepeatReports() skips it and the product can be bought again.
        // The flush makes this survive a restart.
        SimulatedOrders::Delete(transactionId);
        Preferences::Flush();
    }

    // Requires InitializePurchasing() to have run, since `payments` is empty before.
    void RestorePurchases() override { payments->RepeatReports(); }

private:
    void ReportInitialized() {
        PurchaseInitialize result{.Status = InitializationStatus::Ready};
        // Lists pending orders as well as paid ones, each by the text that the game attached.
        for (const SimulatedOrder& order : SimulatedOrders::ReadAll()) result.Unfinished.push_back(order.Payload);
        listener->PurchaseInitialized(result);
    }

    // Both are null until the store is initialized.
    IPurchaseListener* listener = nullptr;
    std::optional<SimulatedPayments> payments;
    std::vector<StoreProduct> products;
};
}  // namespace

std::unique_ptr<IPurchase> CreateSimulatedStore() { return std::make_unique<SimulatedStore>(); }
