#include "services/store/PurchaseService.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/store/OrderText.h"
#include "save/store/Purchases.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "services/store/CurrencySigns.h"
#include "services/store/PurchaseServiceSettings.h"
#include "services/store/StandInStore.h"

namespace {
constexpr double SecondsToConnect = 5;

double RoundedToCents(double price) { return std::round(price * 100) / 100; }

constexpr const char* SomebodyElse = "somebody else";  // no player is called that

// For an order that this device does not know: the account that is here if it is named, somebody else if another one
// is, and whoever is here if none is.
std::vector<std::string> PlayersOf(const std::string& text) {
    OrderText order;
    FromText(text, order);
    for (const std::string& identity : Account::GetIdentityHashes())
        if (Contains(order.Identities, identity)) return {Account::GetLinkedId()};
    if (order.Identities.empty()) return {};
    return {SomebodyElse};
}

// Without a transaction if the receipt is none, or one for something else.
Payment PaidBy(const PurchaseComplete& purchase) {
    Receipt receipt;
    std::string error;
    ReadValue(ParseJson(purchase.Receipts, error), receipt);
    Payment paid{.Product = purchase.ProductId, .Order = receipt.Payload, .Players = PlayersOf(receipt.Payload)};
    if (receipt.ProductId == purchase.ProductId)
        paid.Transaction = receipt.TransactionID.empty() ? receipt.OrderId : receipt.TransactionID;
    return paid;
}

// With all that an order may name him by.
std::string WhoIsHere() {
    if (CloudSave::HasUnresolvedConflict()) return "";
    std::string names = Save::General.Player;
    for (const std::string& identity : Account::GetIdentityHashes()) names += " " + identity;
    return names;
}

// Until what was granted has reached the disk the store must not forget it.
Task<> FinishOnceKept(std::shared_ptr<IPurchase> store, std::string transaction) {
    co_await WaitUntil{[] { return !Preferences::HasUnsavedChanges(); }};
    store->Finish(transaction);
}
}  // namespace

PurchaseService::PurchaseService() : PurchaseService(MakeStandInStore()) {}

std::string PurchaseService::GetPrice(const std::string& productId, int discountPercent) {
    static const PurchaseService unconnected;  // knows the catalogue's prices
    const IPurchaseService* service = Game().GetService<IPurchaseService>();
    if (!service) service = &unconnected;
    double price = RoundedToCents(service->GetPriceDecimal(productId) * 100 / (100 - discountPercent));
    return service->GetCurrencyCode(productId) + MathHelper::PriceShow(price);
}

Task<> PurchaseService::OnInit(Architecture&) {
    if (PurchaseServiceSettings::Instance().AdjustEventName.empty())
        co_return LogError("[PurchaseService] AdjustEventName Required!");
    loading = On::LoadSuccess.Listen([this] { Connect(); });
}

void PurchaseService::Connect() {
    loading.reset();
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
    return !product || product->IsoCurrencyCode.empty() ? "$" : GetCurrencySymbol(product->IsoCurrencyCode);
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
    store->Purchase(id, Purchases::MakeOrderText(id, Account::GetIdentityHashes()));
    return true;
}

void PurchaseService::Restore() {
    if (!store->IsInitialized()) return LogError("[PurchaseService] NOt Initialized!");
    store->RestorePurchases();
}

void PurchaseService::OnUpdate() {
    if (!keptFrom) return;
    const std::string last = std::exchange(*keptFrom, WhoIsHere());
    if (*keptFrom == last || keptFrom->empty()) return;
    keptFrom.reset();
    store->RestorePurchases();
}

void PurchaseService::PurchaseInitialized(const PurchaseInitialize& start) {
    Log("[PurchaseService] Initialized status " + NameOf(start.Status));
    if (start.Status == InitializationStatus::Ready) Purchases::KeepOnlyOrders(start.Unfinished);
}

void PurchaseService::PurchaseProcessing(const std::string& productId, const std::string& order) {
    Purchases::BeginOrder(productId, order);
    awaited = std::make_shared<const Order>(productId, order);
    WaitForStore(order);
    On::PurchaseProcessing.Post(productId);
}

Task<> PurchaseService::WaitForStore(std::string order) {
    std::weak_ptr<const Order> answer = awaited;
    for (double limit = Time::RealNow() + StoreTimeout; Time::RealNow() < limit;) {
        co_await NextFrame();
        if (answer.expired()) co_return;
        if (store->IsDialogOpen()) limit = Time::RealNow() + StoreTimeout;
    }
    PurchaseFailed({awaited->Product, PurchaseStatus::Unknown, order, true});
}

void PurchaseService::PurchaseCompleted(const PurchaseComplete& purchase) {
    Payment paid = PaidBy(purchase);
    if (paid.Transaction.empty()) {
        LogError("[PurchaseService] The receipt is not one for " + paid.Product);
        bool namesNone = paid.Order.empty() && IsAwaited(paid.Product);
        return PurchaseFailed({paid.Product, PurchaseStatus::PaymentDeclined, namesNone ? awaited->Id : paid.Order});
    }
    if (IsAwaited(paid.Product)) Deliver(purchase);
    else DeliverLate(purchase);
}

// He may have played on another device meanwhile. Then he chooses first which progress stays.
Task<> PurchaseService::DeliverLate(PurchaseComplete purchase) {
    const bool isAnswered = !Account::IsSignedIn() || co_await CloudSave::FetchStoredVersion();
    if (!isAnswered) {  // the device itself may only just be back on the network
        co_await RealDelay(SecondsToConnect);
        co_await CloudSave::FetchStoredVersion();
    }
    Deliver(purchase);
}

void PurchaseService::Deliver(const PurchaseComplete& purchase) {
    const Payment paid = PaidBy(purchase);
    if (CloudSave::HasUnresolvedConflict() && Purchases::IsGrantPending(paid)) return PostponeGrant(paid);
    GrantResult result = Purchases::Grant(paid);
    if (result == GrantResult::BelongsToAnotherPlayer) return LeaveUnfinished();
    if (result == GrantResult::Impossible)
        return PurchaseFailed({paid.Product, PurchaseStatus::ProductUnavailable, paid.Order, true});
    if (result == GrantResult::Granted && IsAwaited(paid.Product)) awaited = nullptr;

    if (Purchases::IsUnreported(paid.Transaction)) {
        On::PurchaseCompleted.Post(purchase);
        Purchases::MarkAsReported(paid.Transaction);
    }
    Preferences::Flush();
    FinishOnceKept(store, paid.Transaction);
}

// The store tells of it again as soon as another player may have it.
void PurchaseService::LeaveUnfinished() {
    if (!keptFrom) keptFrom = WhoIsHere();
}

// He is asked once more, and has it in the progress that he keeps.
void PurchaseService::PostponeGrant(const Payment& payment) {
    LeaveUnfinished();
    PendingUploads::UploadAfterPurchase();
    if (IsAwaited(payment.Product))
        PurchaseFailed({payment.Product, PurchaseStatus::ExistingPurchasePending, awaited->Id, true});
}

void PurchaseService::PurchaseFailed(const PurchaseError& error) {
    Log("[PurchaseService] OnPurchaseFailed " + error.ProductId +
        ": FAILED. PurchaseFailureReason: " + NameOf(error.ErrorType));
    if (!error.MayBePaid) Purchases::EndOrder(error.Order);
    // No news if he waits for another order, or if the one that was open is over, or if he has been told.
    bool isNews = awaited ? awaited->Id == error.Order : error.ErrorType != PurchaseStatus::ExistingPurchasePending;
    if (!isNews) return;
    awaited = nullptr;
    On::PurchaseFailed.Post(error);
}

SERVICE(IPurchaseService, PurchaseService)
