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
#include "framework/storage/StoredList.h"
#include "services/analytics/Journal.h"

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

// An order that the game has not finished yet.
struct Order {
    std::string Transaction, Product, Payload;
    bool IsPaid = false;
    FIELDS(Transaction, Product, Payload, IsPaid)
};
const StoredList<Order> orders("StandInStore/Orders");

void DeleteOrder(const std::string& transactionId) {
    orders.EraseIf([&](const Order& order) { return order.Transaction == transactionId; });
}

bool HasUnfinishedOrder(const std::string& productId) {
    return std::ranges::count(orders.Read(), productId, &Order::Product) > 0;
}

StoreProduct CreateStoreProduct(const ProductEntity& catalogRow) {
    const double price = std::round(catalogRow.Price * 100.) / 100;
    return {.Id = catalogRow.Id,
            .LocalizedPrice = price,
            .IsoCurrencyCode = "USD",
            .LocalizedPriceString = "$" + MathHelper::PriceShow(price)};
}

std::string MakeReceipt(const Order& order) {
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

    void Purchase(const std::string& productId, const std::string& orderText) override {
        const auto product = std::ranges::find(products, productId, &StoreProduct::Id);
        if (product == products.end()) return;
        Journal::Write("Store", "purchase", {{"product", productId}});
        listener->PurchaseProcessing(productId, orderText);
        SellProduct(*product, orderText);
    }

    void Finish(const std::string& transactionId) override {
        Journal::Write("Store", "finish", {{"transaction", transactionId}});
        DeleteOrder(transactionId);
        Preferences::Flush();
    }

    void RestorePurchases() override {
        for (const Order& order : orders.Read())
            if (order.IsPaid) ReportPaid(order);
    }

private:
    void ReportInitialized() {
        PurchaseInitialize result{.Status = InitializationStatus::Ready};
        for (const Order& order : orders.Read()) result.Unfinished.push_back(order.Payload);
        listener->PurchaseInitialized(result);
    }

    void WaitForUnpaidOrders() {
        for (const Order& order : orders.Read())
            if (!order.IsPaid) WaitForPayment(order);
    }

    Task<SimulatedStoreResult> ShowDialog(StoreProduct product) {
        dialog = Template::Find("StoreDialog")->Instantiate(World::GetScene()).GetComponent<StoreDialog>();
        dialog->txtPrice->SetText(product.LocalizedPriceString);
        co_await WaitUntil{[this] { return !dialog || dialog->Answer; }};
        if (!dialog) co_return SimulatedStoreResult::Cancel;
        dialog->Owner().Destroy();
        co_return *dialog->Answer;
    }

    Task<> SellProduct(StoreProduct product, std::string orderText) {
        const Order order{.Transaction = ToBase64(GenerateSecureRandomBytes(TransactionBytes)),
                          .Product = product.Id,
                          .Payload = orderText};
        SimulatedStoreResult result = simulatedResult;
        if (HasUnfinishedOrder(product.Id)) {
            co_await RealTimeDelay(ResponseDelay);
            if (result != SimulatedStoreResult::Silent) ReportFailed(order, PurchaseStatus::ExistingPurchasePending);
            co_return;
        }
        if (result == SimulatedStoreResult::Ask) result = co_await ShowDialog(product);
        else co_await RealTimeDelay(ResponseDelay);
        EndPurchase(order, result);
    }

    void EndPurchase(const Order& order, SimulatedStoreResult result) {
        using enum SimulatedStoreResult;
        if (result == Silent) return;
        if (result == Cancel) ReportFailed(order, PurchaseStatus::UserCancelled);
        else if (result == Fail) ReportFailed(order, PurchaseStatus::PaymentDeclined);
        else if (result == Forged) ReportPaidWithForgedReceipt(order);
        else if (result == Pending) AcceptUnpaidOrder(order);
        else AcceptPaidOrder(order, result);
    }

    void AcceptUnpaidOrder(const Order& order) {
        if (!SaveOrderOrDecline(order)) return;
        WaitForPayment(order);
        ReportPending(order);
    }

    Task<> AcceptPaidOrder(Order order, SimulatedStoreResult result) {
        order.IsPaid = true;
        if (!SaveOrderOrDecline(order)) co_return;
        if (result == SimulatedStoreResult::ReportedLate) co_await RealTimeDelay(LateResponseDelay);
        ReportPaid(order);
        if (result == SimulatedStoreResult::ReportedTwice) {
            co_await RealTimeDelay(ResponseDelay);
            ReportPaid(order);
        }
    }

    Task<> WaitForPayment(Order order) {
        co_await WaitUntil{[] { return simulatedResult != SimulatedStoreResult::Pending; }};
        order.IsPaid = true;
        if (SaveOrder(order)) ReportPaid(order);
    }

    // Stores a new order. If this fails, declines the payment and returns false.
    bool SaveOrderOrDecline(const Order& order) {
        const bool isSaved = SaveOrder(order);
        if (!isSaved) ReportFailed(order, PurchaseStatus::PaymentDeclined);
        return isSaved;
    }

    // Stores an order. Returns false if the preferences cannot be written.
    static bool SaveOrder(const Order& order) {
        DeleteOrder(order.Transaction);
        orders.AppendToStorage(order);
        if (Preferences::Flush()) return true;
        DeleteOrder(order.Transaction);
        return false;
    }

    void ReportPaid(const Order& order) {
        listener->PurchaseCompleted({.ProductId = order.Product, .Receipts = MakeReceipt(order)});
    }
    void ReportPaidWithForgedReceipt(const Order& order) {
        Order forgedOrder = order;
        forgedOrder.Product = "other";
        listener->PurchaseCompleted({.ProductId = order.Product, .Receipts = MakeReceipt(forgedOrder)});
    }
    void ReportFailed(const Order& order, PurchaseStatus reason) {
        listener->PurchaseFailed({.ProductId = order.Product, .ErrorType = reason, .Order = order.Payload});
    }
    void ReportPending(const Order& order) {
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
