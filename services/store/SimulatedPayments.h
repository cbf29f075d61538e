#pragma once
#include "engine/device/Task.h"
#include "services/store/OrderReports.h"
#include "services/store/SimulatedStore.h"

// The payments of the simulated store. Their results are reported to the game later. This object must exist until the
// program ends, because payments continue in the background.
class SimulatedPayments {
public:
    explicit SimulatedPayments(IPurchaseListener& listener) : reports(listener) {}

    // Lets the player pay for a product. `payload` is the text that the game has added to the order.
    void StartPayment(const StoreProduct& product, const std::string& payload);
    // Reports all orders again that are paid but not finished.
    void RepeatReports();
    // Continues the payments that were pending when the game ended.
    void ResumePendingPayments();

private:
    Task<> SellProduct(StoreProduct product, std::string payload);
    Task<> RejectDuplicateOrder(SimulatedOrder order);
    Task<SimulatedStoreResult> DecideResult(std::string price);
    Task<> CompletePayment(SimulatedOrder order, SimulatedStoreResult result);
    void AcceptPendingPayment(const SimulatedOrder& order);
    Task<> WaitForPayment(SimulatedOrder order);
    bool SaveOrderOrDecline(const SimulatedOrder& order);

    OrderReports reports;
};
