#include "services/store/PurchaseService.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Preferences.h"
#include "framework/Events.h"
#include "framework/JsonHelper.h"
#include "framework/Texts.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/store/OrderPayload.h"
#include "save/store/Purchases.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "services/store/CurrencySymbols.h"
#include "services/store/PurchaseServiceSettings.h"
#include "services/store/SimulatedStore.h"

namespace {
constexpr double ReconnectDelay = 5;  // seconds

double RoundToCents(double price) { return std::round(price * 100) / 100; }

constexpr const char* UnknownPlayer = "somebody else";  // matches no player's ID

// Returns the possible owners of a payment. `orderText` is the text of the order, which contains the sign-in identities
// of the buyer, see OrderPayload.
// - If the signed-in account has one of these identities, returns the ID of this account.
// - If the signed-in account has none of these identities, returns `UnknownPlayer`.
// - If the buyer was a guest, returns an empty list, which means that any player can own the payment.
std::vector<std::string> GetPossibleOwners(const std::string& orderText) {
    OrderPayload order;
    FromText(orderText, order);
    const bool canBelongToAnyPlayer = order.Identities.empty();
    if (canBelongToAnyPlayer) return {};
    auto isBuyer = [&order](const std::string& identity) { return Contains(order.Identities, identity); };
    const bool belongsToSignedInAccount = std::ranges::any_of(Account::GetLoginIdentityHashes(), isBuyer);
    return {belongsToSignedInAccount ? Account::GetLinkedAccountId() : UnknownPlayer};
}

// Converts a completed purchase to a payment. `Transaction` is empty if the receipt is invalid or belongs to another
// product.
Payment MakePayment(const PurchaseComplete& purchase) {
    const Receipt receipt = JsonHelper::ParseObject<Receipt>(purchase.Receipts).value_or(Receipt());
    const bool isForThisProduct = receipt.ProductId == purchase.ProductId;
    return {.Transaction = isForThisProduct ? receipt.GetPurchaseId() : "",
            .Product = purchase.ProductId,
            .Order = receipt.Payload,
            .OwnerIds = GetPossibleOwners(receipt.Payload)};
}

// Returns a string that identifies the player who currently receives purchased goods. The string contains the ID of the
// saved game's owner and the sign-in identities of the signed-in account. The string is empty while the player has to
// choose which progress to keep.
std::string GetReceiverIds() {
    const std::string noReceiver;
    if (CloudSave::HasUnresolvedConflict()) return noReceiver;
    std::string ids = Save::General.OwnerId;
    for (const std::string& identity : Account::GetLoginIdentityHashes()) ids += " " + identity;
    return ids;
}

// Finishes a purchase at the store after all granted goods have been saved.
Task<> FinishAfterSaving(std::shared_ptr<IPurchase> store, std::string transactionId) {
    co_await WaitUntil{[] { return !Preferences::HasUnsavedChanges(); }};
    store->Finish(transactionId);
}
}  // namespace

PurchaseService::PurchaseService() : PurchaseService(CreateSimulatedStore()) {}

std::string PurchaseService::FormatPriceBeforeDiscount(const std::string& productId, int discountPercent) {
    static const PurchaseService catalogService;  // not connected to a store, so it returns the catalog's prices
    const IPurchaseService* service = Game().GetService<IPurchaseService>();
    if (!service) service = &catalogService;
    const int discountedPercent = 100 - discountPercent;
    const double fullPrice = RoundToCents(service->GetPriceDecimal(productId) * 100 / discountedPercent);
    return service->GetCurrencyCode(productId) + MathHelper::PriceShow(fullPrice);
}

Task<> PurchaseService::OnInit(Architecture&) {
    if (PurchaseServiceSettings::Instance().AdjustEventName.empty()) {
        LogError("[PurchaseService] AdjustEventName Required!");
        co_return;
    }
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
    const ProductEntity* catalogRow = Base::Product.Find(productId);
    return catalogRow ? *catalogRow : ProductEntity();
}

double PurchaseService::GetPriceDecimal(const std::string& productId) const {
    const StoreProduct* product = GetProduct(productId);
    const bool hasStorePrice = product && product->LocalizedPrice > 0;
    return hasStorePrice ? product->LocalizedPrice : RoundToCents(Base::Product[productId].Price);
}

std::string PurchaseService::GetCurrencyCode(const std::string& productId) const {
    const StoreProduct* product = GetProduct(productId);
    const bool hasStoreCurrency = product && !product->IsoCurrencyCode.empty();
    return hasStoreCurrency ? GetCurrencySymbol(product->IsoCurrencyCode) : "$";
}

std::string PurchaseService::GetPriceString(const std::string& productId) const {
    const StoreProduct* product = GetProduct(productId);
    const bool hasStorePrice = product && !product->LocalizedPriceString.empty();
    if (hasStorePrice) return product->LocalizedPriceString;
    const ProductEntity* catalogRow = Base::Product.Find(productId);
    return catalogRow ? MathHelper::PriceShow(RoundToCents(catalogRow->Price)) + "$" : "";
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
    const std::vector<std::string> buyerIdentities = Account::GetLoginIdentityHashes();
    const std::string orderDetails = Purchases::CreateOrderPayload(productId, buyerIdentities);
    store->Purchase(productId, orderDetails);
    return true;
}

void PurchaseService::Restore() {
    if (!store->IsInitialized()) {
        LogError("[PurchaseService] NOt Initialized!");
        return;
    }
    store->RestorePurchases();
}

void PurchaseService::OnUpdate() {
    if (!hasPostponedPayments) return;
    const std::string receiverIds = GetReceiverIds();
    const bool hasReceiver = !receiverIds.empty();
    const bool hasReceiverChanged = receiverIds != lastReceiverIds;
    lastReceiverIds = receiverIds;
    if (hasReceiver && hasReceiverChanged) RestorePostponedPurchases();
}

void PurchaseService::RestorePostponedPurchases() {
    hasPostponedPayments = false;
    store->RestorePurchases();
}

void PurchaseService::PurchaseInitialized(const PurchaseInitialize& result) {
    Log("[PurchaseService] Initialized status " + GetEnumName(result.Status));
    if (result.Status == InitializationStatus::Ready) Purchases::RemoveOrdersExcept(result.Unfinished);
}

void PurchaseService::PurchaseProcessing(const std::string& productId, const std::string& orderText) {
    Purchases::SaveNewOrder(productId, orderText);
    awaitedOrder = std::make_shared<const Order>(productId, orderText);
    FailAwaitedOrderAfterTimeout();
    On::PurchaseProcessing.Post(productId);
}

Task<> PurchaseService::FailAwaitedOrderAfterTimeout() {
    const std::weak_ptr<const Order> order = awaitedOrder;
    double timeoutAt = Time::RealTimeNow() + StoreTimeout;
    while (Time::RealTimeNow() < timeoutAt) {
        co_await NextFrame();
        // `order` expires when the service stops waiting for the order, and also when the service is destroyed. Check
        // this before you use any member of the service.
        const bool hasServiceReleasedOrder = order.expired();
        if (hasServiceReleasedOrder) co_return;
        if (store->IsDialogOpen()) timeoutAt = Time::RealTimeNow() + StoreTimeout;
    }
    StopWaitingForPayment(PurchaseStatus::Unknown);
}

// Reports the awaited order as failed. The store can still report the payment later.
void PurchaseService::StopWaitingForPayment(PurchaseStatus reason) {
    PurchaseFailed(
        {.ProductId = awaitedOrder->Product, .ErrorType = reason, .Order = awaitedOrder->Id, .MayBePaid = true});
}

void PurchaseService::PurchaseCompleted(const PurchaseComplete& purchase) {
    const Payment payment = MakePayment(purchase);
    const bool isReceiptValid = !payment.Transaction.empty();
    if (!isReceiptValid) RejectPayment(payment);
    else if (IsAwaitingPayment(payment.Product)) ProcessPayment(purchase);
    else ProcessLatePayment(purchase);
}

void PurchaseService::RejectPayment(const Payment& payment) {
    LogError("[PurchaseService] The receipt is invalid or belongs to another product: " + payment.Product);
    const bool isForAwaitedOrder = payment.Order.empty() && IsAwaitingPayment(payment.Product);
    PurchaseFailed({.ProductId = payment.Product,
                    .ErrorType = PurchaseStatus::PaymentDeclined,
                    .Order = isForAwaitedOrder ? awaitedOrder->Id : payment.Order});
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
    const bool mustChooseProgressFirst = CloudSave::HasUnresolvedConflict() && Purchases::IsGrantPending(payment);
    if (mustChooseProgressFirst) {
        PostponeGrant(payment);
        return;
    }
    switch (Purchases::GrantPurchase(payment)) {
        case GrantResult::Granted:
            if (IsAwaitingPayment(payment.Product)) awaitedOrder = nullptr;
            FinishPurchase(purchase, payment.Transaction);
            break;
        case GrantResult::GrantedBefore:
            FinishPurchase(purchase, payment.Transaction);
            break;
        case GrantResult::BelongsToAnotherPlayer:
            RetryPaymentsAfterPlayerChange();
            break;
        case GrantResult::Impossible:
            PurchaseFailed({.ProductId = payment.Product,
                            .ErrorType = PurchaseStatus::ProductUnavailable,
                            .Order = payment.Order,
                            .MayBePaid = true});
            break;
    }
}

// Notifies the game's listeners of a purchase whose goods were granted, and finishes the purchase at the store.
void PurchaseService::FinishPurchase(const PurchaseComplete& purchase, const std::string& transactionId) {
    if (Purchases::NeedsAnalyticsReport(transactionId)) {
        On::PurchaseCompleted.Post(purchase);
        Purchases::MarkAsReportedToAnalytics(transactionId);
    }
    Preferences::Flush();
    FinishAfterSaving(store, transactionId);
}

// Makes OnUpdate() ask the store to report all unfinished payments again when another player signs in, or when the
// player has chosen which progress to keep. The player does not pay again.
void PurchaseService::RetryPaymentsAfterPlayerChange() {
    if (hasPostponedPayments) return;
    hasPostponedPayments = true;
    lastReceiverIds = GetReceiverIds();
}

// Postpones the goods of a payment until the player has chosen which progress to keep. The chosen progress then
// receives the goods.
void PurchaseService::PostponeGrant(const Payment& payment) {
    RetryPaymentsAfterPlayerChange();
    PendingUploads::UploadAfterPurchase();
    if (IsAwaitingPayment(payment.Product)) StopWaitingForPayment(PurchaseStatus::ExistingPurchasePending);
}

void PurchaseService::PurchaseFailed(const PurchaseError& error) {
    Log("[PurchaseService] OnPurchaseFailed " + error.ProductId +
        ": FAILED. PurchaseFailureReason: " + GetEnumName(error.ErrorType));
    if (!error.MayBePaid) Purchases::RemoveFailedOrder(error.Order);
    if (!ShouldNotifyPlayer(error)) return;
    awaitedOrder = nullptr;
    On::PurchaseFailed.Post(error);
}

// Whether to show this error to the player. While the player waits for an order, shows only the errors of this order.
bool PurchaseService::ShouldNotifyPlayer(const PurchaseError& error) const {
    if (awaitedOrder) return error.Order == awaitedOrder->Id;
    // The player no longer waits for this order. If the payment is only pending, the goods can still arrive later, so
    // there is no error to show.
    return error.ErrorType != PurchaseStatus::ExistingPurchasePending;
}

SERVICE(IPurchaseService, PurchaseService)
