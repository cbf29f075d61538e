#include "services/analytics/PurchaseRevenue.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/JsonHelper.h"
#include "services/analytics/Sdks.h"
#include "services/store/PurchaseServiceSettings.h"

namespace {
constexpr double RevenueShare = 0.75;  // the store keeps the remaining share

void LogPurchase(const std::string& message) { Log("[AdjustPurchaseMeasureRevenue]: AdjustMeasure " + message); }
void LogPurchasedProduct(const std::string& productId) { LogPurchase("PurchaseCompletedHandler: " + productId); }

AttributedEvent CreateRevenueEvent(const Receipt& receipt, const StoreProduct& product) {
    return {.Name = PurchaseServiceSettings::Instance().AdjustEventName,
            .TransactionId = receipt.GetPurchaseId(),
            .Revenue = product.LocalizedPrice * RevenueShare,
            .Currency = product.IsoCurrencyCode};
}

std::string ToLogText(const AttributedEvent& event) {
    return Format("{0}|{1}|{2}|{3}", event.Name, event.TransactionId, event.Currency, event.Revenue);
}

void SendRevenueEvent(const AttributedEvent& event) {
    GetAttributionSdk().TrackEvent(event);
    Log("[AdjustMeasureRevenue] Tracked Revenue: " + ToLogText(event));
}
}  // namespace

void TrackRevenue(const PurchaseComplete& purchase, const StoreProduct* product) {
    LogPurchasedProduct(purchase.ProductId);
    const std::optional<Receipt> receipt = JsonHelper::ParseObject<Receipt>(purchase.Receipts);
    if (!product || !receipt) return;

    const AttributedEvent event = CreateRevenueEvent(*receipt, *product);
    const bool hasTransactionId = !receipt->TransactionID.empty();
    const bool isTestPurchase = receipt->Sandbox && !hasTransactionId;
    if (isTestPurchase) {
        LogPurchase("Sandbox Order: " + ToLogText(event));
        return;
    }
    LogPurchase((hasTransactionId ? "Transaction: " : "Order: ") + ToLogText(event));
    SendRevenueEvent(event);
}
