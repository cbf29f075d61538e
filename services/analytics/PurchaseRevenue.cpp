#include "services/analytics/PurchaseRevenue.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "services/analytics/Sdks.h"
#include "services/store/PurchaseServiceSettings.h"

namespace {
constexpr double RevenueShare = 0.75;  // the store keeps the remaining share

void LogMessage(const std::string& line) { Log("[AdjustPurchaseMeasureRevenue]: AdjustMeasure " + line); }
}  // namespace

void TrackRevenue(const PurchaseComplete& purchase, const StoreProduct* product) {
    LogMessage("PurchaseCompletedHandler: " + purchase.ProductId);
    Receipt receipt;
    std::string error;
    if (!product || !ReadValue(ParseJson(purchase.Receipts, error), receipt)) return;

    bool isOrder = receipt.TransactionID.empty();
    AttributedEvent event{.Name = PurchaseServiceSettings::Instance().AdjustEventName,
                          .TransactionId = isOrder ? receipt.OrderId : receipt.TransactionID,
                          .Revenue = product->LocalizedPrice * RevenueShare,
                          .Currency = product->IsoCurrencyCode};
    std::string details = Format("{0}|{1}|{2}|{3}", event.Name, event.TransactionId, event.Currency, event.Revenue);
    if (isOrder && receipt.Sandbox) return LogMessage("Sandbox Order: " + details);
    LogMessage((isOrder ? "Order: " : "Transaction: ") + details);
    GetAttributionSdk().TrackEvent(event);
    Log("[AdjustMeasureRevenue] Tracked Revenue: " + details);
}
