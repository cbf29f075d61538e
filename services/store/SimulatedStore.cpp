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
constexpr double ResponseDelay = 1, LateResponseDelay = 30;
constexpr size_t TransactionBytes = 12;
SimulatedStoreResult simulatedResult = SimulatedStoreResult::Ask;

void SetSimulatedResult(ScriptWords& words) {
    using enum SimulatedStoreResult;
    static const std::map<std::string, SimulatedStoreResult> results = {
        {"ask", Ask},   {"buy", Buy},     {"cancel", Cancel}, {"fail", Fail},     {"pending", Pending},
        {"late", Late}, {"twice", Twice}, {"silent", Silent}, {"forged", Forged},
    };
    auto found = results.find(words.ReadText());
    if (found == results.end()) throw ScriptError{"unknown result of a purchase"};
    simulatedResult = found->second;
}
const ScriptCommand store("store ask|buy|cancel|fail|pending|late|twice|silent|forged",
                          "sets how purchases end; by default, the store asks: tap StoreDialog/btnPay",
                          SetSimulatedResult, ScriptCommand::RepeatedAfterRestart);

class StoreDialog : public Component {
public:
    Text* txtPrice = nullptr;
    FIELDS(txtPrice)
    ACTIONS(Pay, Cancel)

    std::optional<SimulatedStoreResult> Answer;

    void Pay() { Answer = SimulatedStoreResult::Buy; }
    void Cancel() { Answer = SimulatedStoreResult::Cancel; }
};
COMPONENT(StoreDialog)

// An order that the game has not finished yet.
struct Order {
    std::string Transaction, Product, Payload;
    bool IsPaid = false;
    FIELDS(Transaction, Product, Payload, IsPaid)
};
const StoredList<Order> orders("StandInStore/Orders");

void DeleteOrder(const std::string& transaction) {
    orders.EraseIf([&](const Order& order) { return order.Transaction == transaction; });
}

std::string MakeReceipt(const Order& order) {
    return ToJson(Value::Map{{"Store", "StandIn"},
                             {"TransactionID", order.Transaction},
                             {"ProductId", order.Product},
                             {"Payload", order.Payload}});
}

class SimulatedStore : public IPurchase {
public:
    void InitializePurchasing(const std::vector<ProductEntity>& catalogue, IPurchaseListener& game) override {
        listener = &game;
        for (auto& row : catalogue) {
            double price = std::round(row.Price * 100.) / 100;
            products.push_back({row.Id, price, "USD", "$" + MathHelper::PriceShow(price)});
        }
        PurchaseInitialize start{InitializationStatus::Ready};
        for (const Order& order : orders.Read()) start.Unfinished.push_back(order.Payload);
        listener->PurchaseInitialized(start);
        RestorePurchases();
        for (const Order& order : orders.Read())
            if (!order.IsPaid) WaitForPayment(order);
    }

    bool IsInitialized() const override { return listener; }
    const std::vector<StoreProduct>& Products() const override { return products; }
    bool IsDialogOpen() const override { return dialog; }

    void Purchase(const std::string& productId, const std::string& order) override {
        auto product = std::ranges::find(products, productId, &StoreProduct::Id);
        if (product == products.end()) return;
        Journal::Write("Store", "purchase", {{"product", productId}});
        listener->PurchaseProcessing(productId, order);
        Sell(*product, order);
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
    Task<SimulatedStoreResult> ShowDialog(StoreProduct product) {
        dialog = Template::Find("StoreDialog")->Instantiate(World::GetScene()).GetComponent<StoreDialog>();
        dialog->txtPrice->SetText(product.LocalizedPriceString);
        co_await WaitUntil{[this] { return !dialog || dialog->Answer; }};
        if (!dialog) co_return SimulatedStoreResult::Cancel;
        dialog->Owner().Destroy();
        co_return *dialog->Answer;
    }

    Task<> Sell(StoreProduct product, std::string payload) {
        using enum SimulatedStoreResult;
        bool hasOpenOrder = std::ranges::count(orders.Read(), product.Id, &Order::Product) > 0;
        SimulatedStoreResult result = simulatedResult;
        if (result == Ask && !hasOpenOrder) result = co_await ShowDialog(product);
        else co_await RealTimeDelay(ResponseDelay);

        Order order{ToBase64(GenerateSecureRandomBytes(TransactionBytes)), product.Id, payload, result != Pending};
        if (result == Silent) co_return;
        if (hasOpenOrder) co_return ReportFailed(order, PurchaseStatus::ExistingPurchasePending);
        if (result == Cancel) co_return ReportFailed(order, PurchaseStatus::UserCancelled);
        if (result == Forged)
            co_return listener->PurchaseCompleted({product.Id, MakeReceipt({order.Transaction, "other", payload})});
        if (result == Fail || !SaveOrder(order)) co_return ReportFailed(order, PurchaseStatus::PaymentDeclined);
        if (result == Pending) {
            WaitForPayment(order);
            constexpr bool mayBePaid = true;
            co_return ReportFailed(order, PurchaseStatus::ExistingPurchasePending, mayBePaid);
        }
        if (result == Late) co_await RealTimeDelay(LateResponseDelay);
        ReportPaid(order);
        if (result != Twice) co_return;
        co_await RealTimeDelay(ResponseDelay);
        ReportPaid(order);
    }

    Task<> WaitForPayment(Order order) {
        co_await WaitUntil{[] { return simulatedResult != SimulatedStoreResult::Pending; }};
        order.IsPaid = true;
        if (SaveOrder(order)) ReportPaid(order);
    }

    // Stores an order. Returns false on failure; the simulated store then declines the payment.
    static bool SaveOrder(const Order& order) {
        DeleteOrder(order.Transaction);
        orders.Add(order);
        if (Preferences::Flush()) return true;
        DeleteOrder(order.Transaction);
        return false;
    }

    void ReportPaid(const Order& order) { listener->PurchaseCompleted({order.Product, MakeReceipt(order)}); }
    void ReportFailed(const Order& order, PurchaseStatus reason, bool mayBePaid = false) {
        listener->PurchaseFailed({order.Product, reason, order.Payload, mayBePaid});
    }

    IPurchaseListener* listener = nullptr;
    std::vector<StoreProduct> products;
    Ref<StoreDialog> dialog;
};
}  // namespace

std::unique_ptr<IPurchase> CreateSimulatedStore() { return std::make_unique<SimulatedStore>(); }

void SetSimulatedStoreResult(SimulatedStoreResult result) { simulatedResult = result; }
