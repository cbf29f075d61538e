// How a payment in the simulated store ends. Usually, the player decides in a dialog. Test scripts can set the result
// instead, including rare and malicious cases, see SimulatedStoreResult.
#include "services/store/SimulatedPayments.h"

#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "services/RunInBackground.h"
#include "services/store/StoreDialog.h"

namespace {
constexpr double ResponseDelay = 1, LateResponseDelay = 30;  // seconds

std::string CreateTransactionId() {
    constexpr size_t byteCount = 12;
    return ToBase64(GenerateSecureRandomBytes(byteCount));
}
}  // namespace

void SimulatedPayments::StartPayment(const StoreProduct& product, const std::string& payload) {
    RunInBackground(SellProduct(product, payload));
}

void SimulatedPayments::RepeatReports() {
    for (const SimulatedOrder& order : SimulatedOrders::ReadAll())
        if (order.IsPaid) reports.ReportPaid(order);
}

void SimulatedPayments::ResumePendingPayments() {
    for (const SimulatedOrder& order : SimulatedOrders::ReadAll())
        if (!order.IsPaid) RunInBackground(WaitForPayment(order));
}

Task<> SimulatedPayments::SellProduct(StoreProduct product, std::string payload) {
    const SimulatedOrder order{.Transaction = CreateTransactionId(), .Product = product.Id, .Payload = payload};
    if (SimulatedOrders::HasOrderFor(product.Id)) {
        co_await RejectDuplicateOrder(order);
        co_return;
    }
    const SimulatedStoreResult result = co_await DecideResult(product.LocalizedPriceString);
    switch (result) {
        case SimulatedStoreResult::Silent:
            break;
        case SimulatedStoreResult::Cancel:
            reports.ReportFailed(order, PurchaseStatus::UserCancelled);
            break;
        case SimulatedStoreResult::Fail:
            reports.ReportFailed(order, PurchaseStatus::PaymentDeclined);
            break;
        case SimulatedStoreResult::Forged:
            reports.ReportPaidWithForgedReceipt(order);
            break;
        case SimulatedStoreResult::Pending:
            AcceptPendingPayment(order);
            break;
        case SimulatedStoreResult::Buy:
        case SimulatedStoreResult::ReportedLate:
        case SimulatedStoreResult::ReportedTwice:
            co_await CompletePayment(order, result);
            break;
        case SimulatedStoreResult::Ask:
            break;  // DecideResult() replaces it with the player's answer
    }
}

Task<> SimulatedPayments::RejectDuplicateOrder(SimulatedOrder order) {
    const bool isStoreSilent = GetSimulatedStoreResult() == SimulatedStoreResult::Silent;
    co_await RealTimeDelay(ResponseDelay);
    if (!isStoreSilent) reports.ReportFailed(order, PurchaseStatus::ExistingPurchasePending);
}

Task<SimulatedStoreResult> SimulatedPayments::DecideResult(std::string price) {
    const SimulatedStoreResult result = GetSimulatedStoreResult();
    if (result == SimulatedStoreResult::Ask) co_return co_await AskPlayerToPay(price);
    co_await RealTimeDelay(ResponseDelay);
    co_return result;
}

Task<> SimulatedPayments::CompletePayment(SimulatedOrder order, SimulatedStoreResult result) {
    order.IsPaid = true;
    if (!SaveOrderOrDecline(order)) co_return;
    if (result == SimulatedStoreResult::ReportedLate) co_await RealTimeDelay(LateResponseDelay);
    reports.ReportPaid(order);
    if (result == SimulatedStoreResult::ReportedTwice) {
        co_await RealTimeDelay(ResponseDelay);
        reports.ReportPaid(order);
    }
}

void SimulatedPayments::AcceptPendingPayment(const SimulatedOrder& order) {
    if (!SaveOrderOrDecline(order)) return;
    RunInBackground(WaitForPayment(order));
    reports.ReportPending(order);
}

// Waits until a test script sets any result other than `Pending`, which then applies to new orders. This order is paid
// in any case, because a pending payment cannot be cancelled. If the order cannot be saved, it stays pending, and
// ResumePendingPayments() tries again at the next start.
Task<> SimulatedPayments::WaitForPayment(SimulatedOrder order) {
    co_await WaitUntil{[] { return GetSimulatedStoreResult() != SimulatedStoreResult::Pending; }};
    order.IsPaid = true;
    if (SimulatedOrders::Save(order)) reports.ReportPaid(order);
}

// Stores a new order. If this fails, declines the payment and returns false.
bool SimulatedPayments::SaveOrderOrDecline(const SimulatedOrder& order) {
    const bool isSaved = SimulatedOrders::Save(order);
    if (!isSaved) reports.ReportFailed(order, PurchaseStatus::PaymentDeclined);
    return isSaved;
}
