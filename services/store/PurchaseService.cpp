#include "services/store/PurchaseService.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Events.h"
#include "framework/Settings.h"
#include "framework/Texts.h"
#include "save/store/Purchases.h"
#include "services/store/CurrencySigns.h"
#include "services/store/StandInStore.h"

namespace {
double RoundedToCents(double price) { return std::round(price * 100) / 100; }

std::string TextOf(const Value& receipt, std::string_view member) {
    const Value* value = receipt.Find(member);
    return value && value->AsText() ? *value->AsText() : "";
}

// Empty if the receipt is none, or one for something else.
std::string TransactionOf(const PurchaseComplete& purchase) {
    std::string error;
    Value receipt = FromJson(purchase.Receipts, error);
    if (TextOf(receipt, "ProductId") != purchase.ProductId) return "";
    std::string transaction = TextOf(receipt, "TransactionID");
    return transaction.empty() ? TextOf(receipt, "OrderId") : transaction;
}

// Until what was granted has reached the disk the store must not forget it.
Task<> FinishOnceKept(std::shared_ptr<IPurchase> store, std::string transaction) {
    co_await When{[] { return !Preferences::IsBehind(); }};
    store->Finish(transaction);
}
}  // namespace

PurchaseService::PurchaseService() : PurchaseService(MakeStandInStore()) {}

std::string PurchaseService::GetPrice(const std::string& product, int cut) {
    static const PurchaseService unconnected;  // knows the catalogue's prices
    const IPurchaseService* service = Game().GetService<IPurchaseService>();
    if (!service) service = &unconnected;
    double price = RoundedToCents(service->GetPriceDecimal(product) * 100 / (100 - cut));
    return service->GetCurrencyCode(product) + MathHelper::PriceShow(price);
}

Task<> PurchaseService::OnInit() {
    if (Setting("AdjustEventName").empty()) co_return LogError("[PurchaseService] AdjustEventName Required!");
    loading = On::LoadSuccess.Listen([this] { Connect(); });
}

void PurchaseService::Connect() {
    loading.reset();
    GrantPending();
    store->InitializePurchasing({Base::Product.begin(), Base::Product.end()}, *this);
}

const StoreProduct* PurchaseService::GetProduct(const std::string& id) const {
    auto found = std::ranges::find(store->Products(), id, &StoreProduct::Id);
    return found == store->Products().end() ? nullptr : &*found;
}

ProductEntity PurchaseService::GetProductData(const std::string& id) const {
    auto* row = Base::Product.Find(id);
    return row ? *row : ProductEntity();
}

double PurchaseService::GetPriceDecimal(const std::string& id) const {
    auto* product = GetProduct(id);
    return product && product->LocalizedPrice > 0 ? product->LocalizedPrice : RoundedToCents(Base::Product[id].Price);
}

std::string PurchaseService::GetCurrencyCode(const std::string& id) const {
    auto* product = GetProduct(id);
    return !product || product->IsoCurrencyCode.empty() ? "$" : SignOfCurrency(product->IsoCurrencyCode);
}

std::string PurchaseService::GetPriceString(const std::string& id) const {
    auto* product = GetProduct(id);
    if (product && !product->LocalizedPriceString.empty()) return product->LocalizedPriceString;
    auto* row = Base::Product.Find(id);
    return row ? MathHelper::PriceShow(RoundedToCents(row->Price)) + "$" : "";
}

bool PurchaseService::Purchase(const std::string& id) {
    if (!store->IsInitialized()) {
        LogError("[PurchaseService] Not Initialized!");
        return false;
    }
    if (!GetProduct(id)) {
        Log("[PurchaseService] The store does not sell " + id);
        return false;
    }
    if (!IsBusy()) store->Purchase(id);
    return true;
}

void PurchaseService::Restore() {
    if (!store->IsInitialized()) return LogError("[PurchaseService] NOt Initialized!");
    store->RestorePurchases();
}

// The store need not be ready for this. It repeats its notice once it is, and then the purchase is finished.
void PurchaseService::GrantPending() {
    for (const Payment& payment : Purchases::Pending()) Purchases::Grant(payment);
}

void PurchaseService::PurchaseInitialized(const PurchaseInitialize& start) {
    Log("[PurchaseService] Initialized status " + NameOf(start.Status));
    if (start.Status == InitializationStatus::Ready) Purchases::SetOrdered(start.Unfinished);
}

void PurchaseService::PurchaseProcessing(const std::string& productId) {
    Purchases::BeginOrder(productId);
    order = std::make_shared<const std::string>(productId);
    AwaitAnswer();
    On::PurchaseProcessing.Post(productId);
}

Task<> PurchaseService::AwaitAnswer() {
    std::weak_ptr<const std::string> awaited = order;
    for (double limit = Time::Real() + Patience; Time::Real() < limit;) {
        co_await NextFrame();
        if (awaited.expired()) co_return;
        if (store->IsAsking()) limit = Time::Real() + Patience;
    }
    PurchaseFailed({*order, PurchaseStatus::Unknown});
}

void PurchaseService::EndOrder(const std::string& productId) {
    if (order && *order == productId) order = nullptr;
}

void PurchaseService::PurchaseCompleted(const PurchaseComplete& purchase) {
    std::string transaction = TransactionOf(purchase);
    if (transaction.empty()) {
        LogError("[PurchaseService] The receipt is not one for " + purchase.ProductId);
        return PurchaseFailed({purchase.ProductId, PurchaseStatus::PaymentDeclined});
    }
    Payment paid{transaction, purchase.ProductId};
    GrantResult result = Purchases::Grant(paid);
    if (result == GrantResult::Impossible) return PurchaseFailed({paid.Product, PurchaseStatus::ProductUnavailable});
    bool isOrderedAnew = order && *order == paid.Product;
    if (result == GrantResult::Granted) EndOrder(paid.Product);
    else if (!isOrderedAnew) Purchases::EndOrder(paid.Product);  // the store had it among its unfinished ones

    Preferences::Flush();
    if (Purchases::IsUnreported(transaction)) {
        On::PurchaseCompleted.Post(purchase);
        Purchases::NoteReported(transaction);
    }
    FinishOnceKept(store, transaction);
}

void PurchaseService::PurchaseFailed(const PurchaseError& error) {
    Log("[PurchaseService] OnPurchaseFailed " + error.ProductId +
        ": FAILED. PurchaseFailureReason: " + NameOf(error.ErrorType));
    if (error.ErrorType == PurchaseStatus::ExistingPurchasePending) Purchases::KeepFirstOrder(error.ProductId);
    else if (error.ErrorType != PurchaseStatus::Unknown) Purchases::EndOrder(error.ProductId);
    EndOrder(error.ProductId);
    On::PurchaseFailed.Post(error);
}

SERVICE(IPurchaseService, PurchaseService)
