// A stand-in for an app store. It behaves like a real one: it keeps an order until the game has finished it, and
// reports paid orders again after a restart. Test scripts decide how purchases end, including rare and malicious cases,
// see StoreScript.cpp.
#include "services/store/SimulatedStore.h"

#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Preferences.h"
#include "engine/device/Task.h"
#include "framework/Texts.h"
#include "services/analytics/Journal.h"
#include "services/store/OrderReports.h"
#include "services/store/StoreDialog.h"

namespace {
constexpr double ResponseDelay = 1, LateResponseDelay = 30;  // seconds
constexpr size_t TransactionBytes = 12;

StoreProduct CreateStoreProduct(const ProductEntity& catalogRow) {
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
        reports.emplace(newListener);
        for (const ProductEntity& row : catalog) products.push_back(CreateStoreProduct(row));
        ReportInitialized();
        RestorePurchases();
        WaitForUnpaidOrders();
    }

    bool IsInitialized() const override { return listener; }
    const std::vector<StoreProduct>& Products() const override { return products; }
    bool IsDialogOpen() const override { return IsStoreDialogOpen(); }

    void Purchase(const std::string& productId, const std::string& payload) override {
        const auto product = std::ranges::find(products, productId, &StoreProduct::Id);
        if (product == products.end()) return;
        Journal::Write("Store", "purchase", {{"product", productId}});
        listener->PurchaseProcessing(productId, payload);
        SellProduct(*product, payload);
    }

    void Finish(const std::string& transactionId) override {
        Journal::Write("Store", "finish", {{"transaction", transactionId}});
        SimulatedOrders::Delete(transactionId);
        Preferences::Flush();
    }

    void RestorePurchases() override {
        for (const SimulatedOrder& order : SimulatedOrders::ReadAll())
            if (order.IsPaid) reports->ReportPaid(order);
    }

private:
    // Functions that return a Task continue in the background. Their callers do not wait for them.

    void ReportInitialized() {
        PurchaseInitialize result{.Status = InitializationStatus::Ready};
        for (const SimulatedOrder& order : SimulatedOrders::ReadAll()) result.Unfinished.push_back(order.Payload);
        listener->PurchaseInitialized(result);
    }

    void WaitForUnpaidOrders() {
        for (const SimulatedOrder& order : SimulatedOrders::ReadAll())
            if (!order.IsPaid) WaitForPayment(order);
    }

    Task<> SellProduct(StoreProduct product, std::string payload) {
        const SimulatedOrder order{.Transaction = ToBase64(GenerateSecureRandomBytes(TransactionBytes)),
                                   .Product = product.Id,
                                   .Payload = payload};
        SimulatedStoreResult result = GetSimulatedStoreResult();
        if (SimulatedOrders::HasOrderFor(product.Id)) {
            co_await RealTimeDelay(ResponseDelay);
            if (result != SimulatedStoreResult::Silent)
                reports->ReportFailed(order, PurchaseStatus::ExistingPurchasePending);
            co_return;
        }
        if (result == SimulatedStoreResult::Ask) result = co_await AskPlayerToPay(product.LocalizedPriceString);
        else co_await RealTimeDelay(ResponseDelay);
        EndPurchase(order, result);
    }

    void EndPurchase(const SimulatedOrder& order, SimulatedStoreResult result) {
        using enum SimulatedStoreResult;
        if (result == Silent) return;
        if (result == Cancel) reports->ReportFailed(order, PurchaseStatus::UserCancelled);
        else if (result == Fail) reports->ReportFailed(order, PurchaseStatus::PaymentDeclined);
        else if (result == Forged) reports->ReportPaidWithForgedReceipt(order);
        else if (result == Pending) AcceptUnpaidOrder(order);
        else AcceptPaidOrder(order, result);
    }

    void AcceptUnpaidOrder(const SimulatedOrder& order) {
        if (!SaveOrderOrDecline(order)) return;
        WaitForPayment(order);
        reports->ReportPending(order);
    }

    Task<> AcceptPaidOrder(SimulatedOrder order, SimulatedStoreResult result) {
        order.IsPaid = true;
        if (!SaveOrderOrDecline(order)) co_return;
        if (result == SimulatedStoreResult::ReportedLate) co_await RealTimeDelay(LateResponseDelay);
        reports->ReportPaid(order);
        if (result == SimulatedStoreResult::ReportedTwice) {
            co_await RealTimeDelay(ResponseDelay);
            reports->ReportPaid(order);
        }
    }

    // A test script ends the wait by choosing any other result. The order then counts as paid, because players can only
    // pay a pending order or leave it pending.
    Task<> WaitForPayment(SimulatedOrder order) {
        co_await WaitUntil{[] { return GetSimulatedStoreResult() != SimulatedStoreResult::Pending; }};
        order.IsPaid = true;
        if (SimulatedOrders::Save(order)) reports->ReportPaid(order);
    }

    // Stores a new order. If this fails, declines the payment and returns false.
    bool SaveOrderOrDecline(const SimulatedOrder& order) {
        const bool isSaved = SimulatedOrders::Save(order);
        if (!isSaved) reports->ReportFailed(order, PurchaseStatus::PaymentDeclined);
        return isSaved;
    }

    IPurchaseListener* listener = nullptr;
    std::optional<OrderReports> reports;  // to `listener`
    std::vector<StoreProduct> products;
};
}  // namespace

std::unique_ptr<IPurchase> CreateSimulatedStore() { return std::make_unique<SimulatedStore>(); }
