/*
 * Translates simulated orders into calls to the purchase listener, with a JSON receipt for
 * payments and the order's payload as its identifier for failures.
 */
#include "services/store/OrderReports.h"

namespace {
std::string MakeReceipt(const SimulatedOrder& order) {
    return ToJson(Value::Map{{"Store", "StandIn"},
                             {"TransactionID", order.Transaction},
                             {"ProductId", order.Product},
                             {"Payload", order.Payload}});
}
}  // namespace

void OrderReports::ReportPaid(const SimulatedOrder& order) {
    listener.PurchaseCompleted({.ProductId = order.Product, .Receipts = MakeReceipt(order)});
}

void OrderReports::ReportPaidWithForgedReceipt(const SimulatedOrder& order) {
    SimulatedOrder forgedOrder = order;
    // Changes only the receipt, so its product differs from the reported ProductId and
    // PurchaseService rejects the payment.
    forgedOrder.Product = "other";
    listener.PurchaseCompleted({.ProductId = order.Product, .Receipts = MakeReceipt(forgedOrder)});
}

void OrderReports::ReportFailed(const SimulatedOrder& order, PurchaseStatus reason) {
    listener.PurchaseFailed({.ProductId = order.Product, .ErrorType = reason, .Order = order.Payload});
}

void OrderReports::ReportPending(const SimulatedOrder& order) {
    // Pending orders are reported as failures too, but MayBePaid makes PurchaseService keep the
    // saved order for a later payment.
    listener.PurchaseFailed({.ProductId = order.Product,
                             .ErrorType = PurchaseStatus::ExistingPurchasePending,
                             .Order = order.Payload,
                             .MayBePaid = true});
}
