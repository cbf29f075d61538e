#include "services/analytics/PurchaseRevenue.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/JsonHelper.h"
#include "services/analytics/Sdks.h"
#include "services/store/PurchaseServiceSettings.h"

namespace {
constexpr double RevenueShare = 0.75;  // the store keeps the remaining share

void LogPurchase(const std::string& message) { Log("[AdjustPurchaseMeasureRevenue]: AdjustMeasure " + message); }
}  // namespace

void TrackRevenue(const PurchaseComplete& purchase, const StoreProduct* product) {
    LogPurchase("PurchaseCompletedHandler: " + purchase.ProductId);
    const std::optional<Receipt> receipt = JsonHelper::ParseObject<Receipt>(purchase.Receipts);
    if (!product || !receipt) return;

    const bool hasTransactionId = !receipt->TransactionID.empty();
    const AttributedEvent event{.Name = PurchaseServiceSettings::Instance().AdjustEventName,
                                .TransactionId = receipt->GetPurchaseId(),
                                .Revenue = product->LocalizedPrice * RevenueShare,
                                .Currency = product->IsoCurrencyCode};
    const std::string eventText =
        Format("{0}|{1}|{2}|{3}", event.Name, event.TransactionId, event.Currency, event.Revenue);
    const bool isTestPurchase = !hasTransactionId && receipt->Sandbox;
    if (isTestPurchase) {
        LogPurchase("Sandbox Order: " + eventText);
        return;
    }
    LogPurchase((hasTransactionId ? "Transaction: " : "Order: ") + eventText);
    GetAttributionSdk().TrackEvent(event);
    Log("[AdjustMeasureRevenue] Tracked Revenue: " + eventText);
}
