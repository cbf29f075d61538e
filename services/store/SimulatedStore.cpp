// A stand-in for an app store. It behaves like a real one: it keeps an order until the game has finished it, and
// reports paid orders again after a restart. Test scripts decide how purchases end, including rare and malicious
// cases.
#include "services/store/SimulatedStore.h"

#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Preferences.h"
#include "engine/device/Task.h"
#include "engine/screen/Text.h"
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Texts.h"
#include "services/analytics/Journal.h"
#include "services/store/SimulatedOrders.h"

namespace {
constexpr double ResponseDelay = 1, LateResponseDelay = 30;  // seconds
constexpr size_t TransactionBytes = 12;
SimulatedStoreResult simulatedResult = SimulatedStoreResult::Ask;

void SetSimulatedResult(ScriptWords& words) {
    using enum SimulatedStoreResult;
    static const std::map<std::string, SimulatedStoreResult> results = {
        {"ask", Ask},           {"buy", Buy},       {"cancel", Cancel}, {"fail", Fail},           {"pending", Pending},
        {"late", ReportedLate}, {"silent", Silent}, {"forged", Forged}, {"twice", ReportedTwice},
    };
    const auto newResult = results.find(words.ReadNextText());
    if (newResult == results.end()) throw ScriptError{"unknown result of a purchase"};
    simulatedResult = newResult->second;
}
const ScriptCommand store("store ask|buy|cancel|fail|pending|late|twice|silent|forged",
                          "sets how purchases end; by default, the store asks: tap StoreDialog/btnPay",
                          SetSimulatedResult, ScriptCommand::RepeatedAfterRestart);

// The store's dialog, in which the player confirms or cancels the purchase.
class StoreDialog : public Component {
public:
    Text* txtPrice = nullptr;
    FIELDS(txtPrice)
    ACTIONS(Pay, Cancel)

    std::optional<SimulatedStoreResult> Answer;

    void Pay() { Answer = SimulatedStoreResult::Buy; }
    void Cancel() { Answer = SimulatedStoreResult::Cancel; }
};
COMPONENT(StoreDialog);

StoreProduct CreateStoreProduct(const ProductEntity& catalogRow) {
    const double price = std::round(catalogRow.Price * 100.) / 100;
    return {.Id = catalogRow.Id,
            .LocalizedPrice = price,
            .IsoCurrencyCode = "USD",
            .LocalizedPriceString = "$" + MathHelper::PriceShow(price)};
}

std::string MakeReceipt(const SimulatedOrder& order) {
    return ToJson(Value::Map{{"Store", "StandIn"},
                             {"TransactionID", order.Transaction},
                             {"ProductId", order.Product},
                             {"Payload", order.Payload}});
}

class SimulatedStore : public IPurchase {
public:
    void InitializePurchasing(const std::vector<ProductEntity>& catalog, IPurchaseListener& newListener) override {
        listener = &newListener;
        for (const ProductEntity& row : catalog) products.push_back(CreateStoreProduct(row));
        ReportInitialized();
        RestorePurchases();
        WaitForUnpaidOrders();
    }

    bool IsInitialized() const override { return listener; }
    const std::vector<StoreProduct>& Products() const override { return products; }
    bool IsDialogOpen() const override { return dialog; }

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
            if (order.IsPaid) ReportPaid(order);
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

    Task<SimulatedStoreResult> ShowDialog(StoreProduct product) {
        dialog = Template::Find("StoreDialog")->Instantiate(World::GetScene()).GetComponent<StoreDialog>();
        dialog->txtPrice->SetText(product.LocalizedPriceString);
        co_await WaitUntil{[this] { return !dialog || dialog->Answer; }};
        if (!dialog) co_return SimulatedStoreResult::Cancel;
        const SimulatedStoreResult answer = *dialog->Answer;
        dialog->Owner().Destroy();
        co_return answer;
    }

    Task<> SellProduct(StoreProduct product, std::string payload) {
        const SimulatedOrder order{.Transaction = ToBase64(GenerateSecureRandomBytes(TransactionBytes)),
                                   .Product = product.Id,
                                   .Payload = payload};
        SimulatedStoreResult result = simulatedResult;
        if (SimulatedOrders::HasOrderFor(product.Id)) {
            co_await RealTimeDelay(ResponseDelay);
            if (result != SimulatedStoreResult::Silent) ReportFailed(order, PurchaseStatus::ExistingPurchasePending);
            co_return;
        }
        if (result == SimulatedStoreResult::Ask) result = co_await ShowDialog(product);
        else co_await RealTimeDelay(ResponseDelay);
        EndPurchase(order, result);
    }

    void EndPurchase(const SimulatedOrder& order, SimulatedStoreResult result) {
        using enum SimulatedStoreResult;
        if (result == Silent) return;
        if (result == Cancel) ReportFailed(order, PurchaseStatus::UserCancelled);
        else if (result == Fail) ReportFailed(order, PurchaseStatus::PaymentDeclined);
        else if (result == Forged) ReportPaidWithForgedReceipt(order);
        else if (result == Pending) AcceptUnpaidOrder(order);
        else AcceptPaidOrder(order, result);
    }

    void AcceptUnpaidOrder(const SimulatedOrder& order) {
        if (!SaveOrderOrDecline(order)) return;
        WaitForPayment(order);
        ReportPending(order);
    }

    Task<> AcceptPaidOrder(SimulatedOrder order, SimulatedStoreResult result) {
        order.IsPaid = true;
        if (!SaveOrderOrDecline(order)) co_return;
        if (result == SimulatedStoreResult::ReportedLate) co_await RealTimeDelay(LateResponseDelay);
        ReportPaid(order);
        if (result == SimulatedStoreResult::ReportedTwice) {
            co_await RealTimeDelay(ResponseDelay);
            ReportPaid(order);
        }
    }

    Task<> WaitForPayment(SimulatedOrder order) {
        co_await WaitUntil{[] { return simulatedResult != SimulatedStoreResult::Pending; }};
        order.IsPaid = true;
        if (SimulatedOrders::Save(order)) ReportPaid(order);
    }

    // Stores a new order. If this fails, declines the payment and returns false.
    bool SaveOrderOrDecline(const SimulatedOrder& order) {
        const bool isSaved = SimulatedOrders::Save(order);
        if (!isSaved) ReportFailed(order, PurchaseStatus::PaymentDeclined);
        return isSaved;
    }

    void ReportPaid(const SimulatedOrder& order) {
        listener->PurchaseCompleted({.ProductId = order.Product, .Receipts = MakeReceipt(order)});
    }
    void ReportPaidWithForgedReceipt(const SimulatedOrder& order) {
        SimulatedOrder forgedOrder = order;
        forgedOrder.Product = "other";
        listener->PurchaseCompleted({.ProductId = order.Product, .Receipts = MakeReceipt(forgedOrder)});
    }
    void ReportFailed(const SimulatedOrder& order, PurchaseStatus reason) {
        listener->PurchaseFailed({.ProductId = order.Product, .ErrorType = reason, .Order = order.Payload});
    }
    void ReportPending(const SimulatedOrder& order) {
        listener->PurchaseFailed({.ProductId = order.Product,
                                  .ErrorType = PurchaseStatus::ExistingPurchasePending,
                                  .Order = order.Payload,
                                  .MayBePaid = true});
    }

    IPurchaseListener* listener = nullptr;
    std::vector<StoreProduct> products;
    Ref<StoreDialog> dialog;
};
}  // namespace

std::unique_ptr<IPurchase> CreateSimulatedStore() { return std::make_unique<SimulatedStore>(); }

void SetSimulatedStoreResult(SimulatedStoreResult result) { simulatedResult = result; }
