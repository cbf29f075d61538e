/*
 * Turns a completed purchase into an event for the attribution service. TrackRevenue reads the
 * receipt, takes price and currency from the store product, and decides whether the event is sent
 * or only logged.
 */
#include "services/analytics/PurchaseRevenue.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/JsonHelper.h"
#include "services/analytics/Sdks.h"
#include "services/store/PurchaseServiceSettings.h"

namespace {
constexpr double RevenueShare = 0.75;  // the store keeps the remaining share

void LogStep(const std::string& message) { Log("[AdjustPurchaseMeasureRevenue]: AdjustMeasure " + message); }

// The revenue is in the currency of the product and is not converted: a price of 4.00 gives 3.00.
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
    LogStep("PurchaseCompletedHandler: " + purchase.ProductId);
    const std::optional<Receipt> receipt = JsonHelper::ParseObject<Receipt>(purchase.Receipts);
    // Both are dereferenced below. A purchase that stops here leaves only the first log line.
    if (!product || !receipt) return;

    const AttributedEvent event = CreateRevenueEvent(*receipt, *product);
    const bool hasTransaction = !receipt->TransactionID.empty();
    // Only sandbox receipts are held back for a missing transaction ID. Other purchases without
    // one are logged as "Order" and still sent.
    const bool isTestWithoutTransaction = receipt->Sandbox && !hasTransaction;
    if (isTestWithoutTransaction) {
        LogStep("Sandbox Order: " + ToLogText(event));
        return;
    }
    LogStep((hasTransaction ? "Transaction: " : "Order: ") + ToLogText(event));
    SendRevenueEvent(event);
}
