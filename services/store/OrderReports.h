#pragma once
#include "services/store/Purchaser.h"
#include "services/store/SimulatedOrders.h"

// What the simulated store reports to the game about an order.
class OrderReports {
public:
    explicit OrderReports(IPurchaseListener& listener) : listener(listener) {}

    void ReportPaid(const SimulatedOrder& order);
    // Reports the payment with the receipt of another product.
    void ReportPaidWithForgedReceipt(const SimulatedOrder& order);
    void ReportFailed(const SimulatedOrder& order, PurchaseStatus reason);
    // Reports that the player still has to pay.
    void ReportPending(const SimulatedOrder& order);

private:
    IPurchaseListener& listener;
};
