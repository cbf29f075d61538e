/*
 * Plays an app store inside the game. Each purchase runs as a coroutine that ends as a script or
 * test has chosen, or as the player answers in a dialog, and its result goes to the listener given
 * at initialization. Orders that were paid or are pending stay in a stored list until the game
 * finishes them, so the next start can repeat the paid ones and go on waiting for the others. The
 * coroutines use the store object after their waits, so it must outlive them.
 */
#include "services/store/StandInStore.h"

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
constexpr double AnswerSeconds = 1, LateSeconds = 30;
constexpr size_t TransactionBytes = 12;
// Shared by the script command, the setter and the running purchases. Sell() reads it once per
// purchase, while AwaitMoney() keeps checking it.
SimulatedStoreResult ending = SimulatedStoreResult::Ask;

void ChooseEnding(ScriptWords& words) {
    using enum SimulatedStoreResult;
    static const std::map<std::string, SimulatedStoreResult> endings = {
        {"ask", Ask},   {"buy", Buy},     {"cancel", Cancel}, {"fail", Fail},     {"pending", Pending},
        {"late", Late}, {"twice", Twice}, {"silent", Silent}, {"forged", Forged},
    };
    auto named = endings.find(words.ReadText());
    // Throws before the assignment, so an unknown word leaves the previous ending in force.
    if (named == endings.end()) throw ScriptError{"no purchase ends like that"};
    ending = named->second;
}
const ScriptCommand store("store ask|buy|cancel|fail|pending|late|twice|silent|forged",
                          "sets how purchases end; by default, the store asks: tap StoreDialog/btnPay", ChooseEnding,
                          ScriptCommand::Lasting);

class StoreDialog : public Component {
public:
    Text* txtPrice = nullptr;
    FIELDS(txtPrice)
    ACTIONS(Pay, Cancel)

    std::optional<SimulatedStoreResult> Answer;

    // The buttons only record the answer. AskPlayer() waits for it and closes the dialog.
    void Pay() { Answer = SimulatedStoreResult::Buy; }
    void Cancel() { Answer = SimulatedStoreResult::Cancel; }
};
COMPONENT(StoreDialog)

// A purchase that the game has not finished.
struct Order {
    std::string Transaction, Product, Payload;
    bool IsPaid = false;
    FIELDS(Transaction, Product, Payload, IsPaid)
};
const StoredList<Order> orders("StandInStore/Orders");

void Forget(const std::string& transaction) {
    orders.EraseIf([&](const Order& order) { return order.Transaction == transaction; });
}

// Puts the transaction where Receipt::GetPurchaseId() looks first, and Finish() finds the order by
// the same text.
std::string ReceiptOf(const Order& order) {
    return ToJson(Value::Map{{"Store", "StandIn"},
                             {"TransactionID", order.Transaction},
                             {"ProductId", order.Product},
                             {"Payload", order.Payload}});
}

class StandInStore : public IPurchase {
public:
    void InitializePurchasing(const std::vector<ProductEntity>& catalogue, IPurchaseListener& game) override {
        listener = &game;
        for (auto& row : catalogue) {
            // Rounds to whole cents: 1.994 * 100 = 199.4 becomes 199, which gives 1.99.
            double price = std::round(row.Price * 100.) / 100;
            products.push_back({row.Id, price, "USD", "$" + MathHelper::PriceShow(price)});
        }
        PurchaseInitialize start{InitializationStatus::Ready};
        for (const Order& order : orders.Read()) start.Unfinished.push_back(order.Payload);
        // Comes before any payment report, so that the game knows which orders are open when the
        // paid ones arrive.
        listener->PurchaseInitialized(start);
        RestorePurchases();
        // Reads the list again for the orders still waiting for money. They start after the
        // repeated reports, because one that is paid at once would otherwise be reported there as
        // well.
        for (const Order& order : orders.Read())
            if (!order.IsPaid) AwaitMoney(order);
    }

    bool IsInitialized() const override { return listener; }
    const std::vector<StoreProduct>& Products() const override { return products; }
    bool IsDialogOpen() const override { return dialog; }

    void Purchase(const std::string& productId, const std::string& order) override {
        auto product = std::ranges::find(products, productId, &StoreProduct::Id);
        // An unknown product ends here without any event, and so does any call before
        // initialization.
        if (product == products.end()) return;
        Journal::Write("Store", "purchase", {{"product", productId}});
        listener->PurchaseProcessing(productId, order);
        Sell(*product, order);
    }

    void Finish(const std::string& transactionId) override {
        Journal::Write("Store", "finish", {{"transaction", transactionId}});
        Forget(transactionId);
        Preferences::Flush();
    }

    // Leaves out pending orders, which AwaitMoney() reports once they are paid.
    void RestorePurchases() override {
        for (const Order& order : orders.Read())
            if (order.IsPaid) TellPaid(order);
    }

private:
    Task<SimulatedStoreResult> AskPlayer(StoreProduct product) {
        dialog = Template::Find("StoreDialog")->Instantiate(World::GetScene()).Get<StoreDialog>();
        dialog->txtPrice->SetText(product.LocalizedPriceString);
        co_await WaitUntil{[this] { return !dialog || dialog->Answer; }};
        // The dialog can disappear without an answer, which counts as a cancellation.
        if (!dialog) co_return SimulatedStoreResult::Cancel;
        dialog->Owner().Destroy();
        co_return *dialog->Answer;
    }

    // Takes copies, because the coroutine goes on after Purchase() has returned and its references
    // may have ended.
    Task<> Sell(StoreProduct product, std::string payload) {
        using enum SimulatedStoreResult;
        // An unfinished order, paid or pending, blocks another sale of the same product. The
        // player is then not asked, and the refusal comes after the usual delay.
        bool isOrdered = std::ranges::count(orders.Read(), product.Id, &Order::Product) > 0;
        // A copy, so a script that changes the ending during the wait affects only later
        // purchases.
        SimulatedStoreResult end = ending;
        if (end == Ask && !isOrdered) end = co_await AskPlayer(product);
        else co_await RealDelay(AnswerSeconds);

        Order order{ToBase64(MakeSecretBytes(TransactionBytes)), product.Id, payload, end != Pending};
        // Checked before the duplicate test, so a silent store does not even refuse a second
        // order.
        if (end == Silent) co_return;
        if (isOrdered) co_return TellFailed(order, PurchaseStatus::ExistingPurchasePending);
        if (end == Cancel) co_return TellFailed(order, PurchaseStatus::UserCancelled);
        // The event names the product that was bought, but its receipt names "other". The order is
        // not stored, so it is not repeated after a restart.
        if (end == Forged)
            co_return listener->PurchaseCompleted({product.Id, ReceiptOf({order.Transaction, "other", payload})});
        // Remember() runs only if the ending is not Fail, so a declined purchase leaves no order
        // behind.
        if (end == Fail || !Remember(order)) co_return TellFailed(order, PurchaseStatus::PaymentDeclined);
        if (end == Pending) {
            // Not awaited, so the game hears right away that the payment is pending and may still
            // succeed.
            AwaitMoney(order);
            co_return TellFailed(order, PurchaseStatus::ExistingPurchasePending, true);
        }
        // The order is already stored as paid. If the game closes during this wait, the next start
        // reports it.
        if (end == Late) co_await RealDelay(LateSeconds);
        TellPaid(order);
        if (end != Twice) co_return;
        co_await RealDelay(AnswerSeconds);
        // Sent from the local copy, even if the game has finished the order since the first
        // report.
        TellPaid(order);
    }

    Task<> AwaitMoney(Order order) {
        co_await WaitUntil{[] { return ending != SimulatedStoreResult::Pending; }};
        // The transaction stays the same, so Remember() replaces the pending entry instead of
        // adding a second one.
        order.IsPaid = true;
        if (Remember(order)) TellPaid(order);
    }

    // A store that cannot note a purchase takes no money for it.
    static bool Remember(const Order& order) {
        Forget(order.Transaction);
        orders.Add(order);
        if (Preferences::Flush()) return true;
        Forget(order.Transaction);
        return false;
    }

    void TellPaid(const Order& order) { listener->PurchaseCompleted({order.Product, ReceiptOf(order)}); }
    void TellFailed(const Order& order, PurchaseStatus why, bool mayBePaid = false) {
        listener->PurchaseFailed({order.Product, why, order.Payload, mayBePaid});
    }

    // Null until InitializePurchasing(), which is how IsInitialized() can tell.
    IPurchaseListener* listener = nullptr;
    std::vector<StoreProduct> products;
    Ref<StoreDialog> dialog;
};
}  // namespace

std::unique_ptr<IPurchase> MakeStandInStore() { return std::make_unique<StandInStore>(); }

// Any value other than Pending also releases the payments that wait in AwaitMoney().
void SetSimulatedStoreResult(SimulatedStoreResult chosen) { ending = chosen; }
