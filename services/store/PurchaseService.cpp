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
#include "services/store/CurrencySymbols.h"
#include "services/store/PurchaseServiceSettings.h"
#include "services/store/SimulatedStore.h"

namespace {
constexpr double ReconnectDelay = 5;

double RoundToCents(double price) { return std::round(price * 100) / 100; }

constexpr const char* UnknownPlayer = "somebody else";  // matches no player's ID

// Returns the possible owners of a payment whose order is unknown on this device. If the order contains an identity of
// the signed-in account, returns that account. If it contains only other identities, returns `UnknownPlayer`. If it
// contains no identity, any player can own the payment, and the list is empty.
std::vector<std::string> GetPossibleOwners(const std::string& text) {
    OrderText order;
    FromText(text, order);
    for (const std::string& identity : Account::GetIdentityHashes())
        if (Contains(order.Identities, identity)) return {Account::GetLinkedAccountId()};
    if (order.Identities.empty()) return {};
    return {UnknownPlayer};
}

// Converts a completed purchase to a payment. The transaction is empty if the receipt is invalid or belongs to another
// product.
Payment MakePayment(const PurchaseComplete& purchase) {
    Receipt receipt;
    std::string error;
    ReadValue(ParseJson(purchase.Receipts, error), receipt);
    Payment payment{
        .Product = purchase.ProductId, .Order = receipt.Payload, .Players = GetPossibleOwners(receipt.Payload)};
    if (receipt.ProductId == purchase.ProductId)
        payment.Transaction = receipt.TransactionID.empty() ? receipt.OrderId : receipt.TransactionID;
    return payment;
}

// Returns the player's ID and all linked identities that an order may contain. Returns an empty text while the player
// has to choose which progress to keep.
std::string GetPlayerIds() {
    if (CloudSave::HasUnresolvedConflict()) return "";
    std::string ids = Save::General.Player;
    for (const std::string& identity : Account::GetIdentityHashes()) ids += " " + identity;
    return ids;
}

// Finishes a purchase at the store after all granted goods have been saved.
Task<> FinishAfterSaving(std::shared_ptr<IPurchase> store, std::string transaction) {
    co_await WaitUntil{[] { return !Preferences::HasUnsavedChanges(); }};
    store->Finish(transaction);
}
}  // namespace

PurchaseService::PurchaseService() : PurchaseService(CreateSimulatedStore()) {}

std::string PurchaseService::FormatPriceBeforeDiscount(const std::string& productId, int discountPercent) {
    static const PurchaseService catalogService;  // not connected to a store, so it returns the catalog's prices
    const IPurchaseService* service = Game().GetService<IPurchaseService>();
    if (!service) service = &catalogService;
    double price = RoundToCents(service->GetPriceDecimal(productId) * 100 / (100 - discountPercent));
    return service->GetCurrencyCode(productId) + MathHelper::PriceShow(price);
}

Task<> PurchaseService::OnInit(Architecture&) {
    if (PurchaseServiceSettings::Instance().AdjustEventName.empty())
        co_return LogError("[PurchaseService] AdjustEventName Required!");
    loadListener = On::LoadSuccess.Listen([this] { ConnectToStore(); });
}

void PurchaseService::ConnectToStore() {
    loadListener.reset();
    store->InitializePurchasing({Base::Product.begin(), Base::Product.end()}, *this);
}

const StoreProduct* PurchaseService::GetProduct(const std::string& productId) const {
    auto found = std::ranges::find(store->Products(), productId, &StoreProduct::Id);
    return found == store->Products().end() ? nullptr : &*found;
}

ProductEntity PurchaseService::GetProductData(const std::string& productId) const {
    auto* row = Base::Product.Find(productId);
    return row ? *row : ProductEntity();
}

double PurchaseService::GetPriceDecimal(const std::string& productId) const {
    auto* product = GetProduct(productId);
    return product && product->LocalizedPrice > 0 ? product->LocalizedPrice
                                                  : RoundToCents(Base::Product[productId].Price);
}

std::string PurchaseService::GetCurrencyCode(const std::string& productId) const {
    auto* product = GetProduct(productId);
    return !product || product->IsoCurrencyCode.empty() ? "$" : GetCurrencySymbol(product->IsoCurrencyCode);
}

std::string PurchaseService::GetPriceString(const std::string& productId) const {
    auto* product = GetProduct(productId);
    if (product && !product->LocalizedPriceString.empty()) return product->LocalizedPriceString;
    auto* row = Base::Product.Find(productId);
    return row ? MathHelper::PriceShow(RoundToCents(row->Price)) + "$" : "";
}

bool PurchaseService::Purchase(const std::string& productId) {
    if (!store->IsInitialized()) {
        LogError("[PurchaseService] Not Initialized!");
        return false;
    }
    if (!GetProduct(productId)) {
        Log("[PurchaseService] The store does not sell " + productId);
        return false;
    }
    store->Purchase(productId, Purchases::CreateOrderText(productId, Account::GetIdentityHashes()));
    return true;
}

void PurchaseService::Restore() {
    if (!store->IsInitialized()) return LogError("[PurchaseService] NOt Initialized!");
    store->RestorePurchases();
}

void PurchaseService::OnUpdate() {
    if (!rejectedPlayerIds) return;
    const std::string previousIds = std::exchange(*rejectedPlayerIds, GetPlayerIds());
    if (*rejectedPlayerIds == previousIds || rejectedPlayerIds->empty()) return;
    rejectedPlayerIds.reset();
    store->RestorePurchases();
}

void PurchaseService::PurchaseInitialized(const PurchaseInitialize& start) {
    Log("[PurchaseService] Initialized status " + GetEnumName(start.Status));
    if (start.Status == InitializationStatus::Ready) Purchases::RemoveOrdersExcept(start.Unfinished);
}

void PurchaseService::PurchaseProcessing(const std::string& productId, const std::string& order) {
    Purchases::SaveNewOrder(productId, order);
    awaitedOrder = std::make_shared<const Order>(productId, order);
    FailOrderAfterTimeout(order);
    On::PurchaseProcessing.Post(productId);
}

Task<> PurchaseService::FailOrderAfterTimeout(std::string orderText) {
    std::weak_ptr<const Order> pendingOrder = awaitedOrder;
    double timeoutAt = Time::NowIncludingPauses() + StoreTimeout;
    while (Time::NowIncludingPauses() < timeoutAt) {
        co_await NextFrame();
        if (pendingOrder.expired()) co_return;
        if (store->IsDialogOpen()) timeoutAt = Time::NowIncludingPauses() + StoreTimeout;
    }
    PurchaseFailed({.ProductId = awaitedOrder->Product,
                    .ErrorType = PurchaseStatus::Unknown,
                    .Order = orderText,
                    .MayBePaid = true});
}

void PurchaseService::PurchaseCompleted(const PurchaseComplete& purchase) {
    Payment payment = MakePayment(purchase);
    if (payment.Transaction.empty()) {
        LogError("[PurchaseService] The receipt is invalid or belongs to another product: " + payment.Product);
        bool lacksOrder = payment.Order.empty() && IsAwaitingPayment(payment.Product);
        return PurchaseFailed({.ProductId = payment.Product,
                               .ErrorType = PurchaseStatus::PaymentDeclined,
                               .Order = lacksOrder ? awaitedOrder->Id : payment.Order});
    }
    if (IsAwaitingPayment(payment.Product)) ProcessPayment(purchase);
    else ProcessLatePayment(purchase);
}

// Processes a payment that the player is not waiting for. First asks the server whether the player has uploaded
// progress from another device. In that case, the player has to choose which progress to keep.
Task<> PurchaseService::ProcessLatePayment(PurchaseComplete purchase) {
    const bool hasResponse = !Account::IsSignedIn() || co_await CloudSave::FetchCloudRevision();
    if (!hasResponse) {  // the device may have just reconnected to the network
        co_await RealTimeDelay(ReconnectDelay);
        co_await CloudSave::FetchCloudRevision();
    }
    ProcessPayment(purchase);
}

void PurchaseService::ProcessPayment(const PurchaseComplete& purchase) {
    const Payment payment = MakePayment(purchase);
    if (CloudSave::HasUnresolvedConflict() && Purchases::IsGrantPending(payment)) return PostponeGrant(payment);
    GrantResult result = Purchases::GrantPurchase(payment);
    if (result == GrantResult::BelongsToAnotherPlayer) return RetryPaymentsAfterPlayerChange();
    if (result == GrantResult::Impossible)
        return PurchaseFailed({.ProductId = payment.Product,
                               .ErrorType = PurchaseStatus::ProductUnavailable,
                               .Order = payment.Order,
                               .MayBePaid = true});
    if (result == GrantResult::Granted && IsAwaitingPayment(payment.Product)) awaitedOrder = nullptr;

    if (Purchases::NeedsAnalyticsReport(payment.Transaction)) {
        On::PurchaseCompleted.Post(purchase);
        Purchases::MarkAsReportedToAnalytics(payment.Transaction);
    }
    Preferences::Flush();
    FinishAfterSaving(store, payment.Transaction);
}

// Makes OnUpdate() request the payment again when another player signs in.
void PurchaseService::RetryPaymentsAfterPlayerChange() {
    if (!rejectedPlayerIds) rejectedPlayerIds = GetPlayerIds();
}

// Postpones a payment until the player has chosen which progress to keep. The chosen progress then receives the goods.
void PurchaseService::PostponeGrant(const Payment& payment) {
    RetryPaymentsAfterPlayerChange();
    PendingUploads::UploadAfterPurchase();
    if (IsAwaitingPayment(payment.Product))
        PurchaseFailed({.ProductId = payment.Product,
                        .ErrorType = PurchaseStatus::ExistingPurchasePending,
                        .Order = awaitedOrder->Id,
                        .MayBePaid = true});
}

void PurchaseService::PurchaseFailed(const PurchaseError& error) {
    Log("[PurchaseService] OnPurchaseFailed " + error.ProductId +
        ": FAILED. PurchaseFailureReason: " + GetEnumName(error.ErrorType));
    if (!error.MayBePaid) Purchases::RemoveFailedOrder(error.Order);
    // Ignore errors of other orders, and of orders whose failure the player already knows about.
    bool shouldNotify =
        awaitedOrder ? awaitedOrder->Id == error.Order : error.ErrorType != PurchaseStatus::ExistingPurchasePending;
    if (!shouldNotify) return;
    awaitedOrder = nullptr;
    On::PurchaseFailed.Post(error);
}

SERVICE(IPurchaseService, PurchaseService)
