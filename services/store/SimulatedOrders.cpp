/*
 * Keeps the simulated store's unfinished orders in a stored list, with at most one entry per
 * transaction, because saving an order first deletes its predecessor.
 */
#include "services/store/SimulatedOrders.h"

#include <algorithm>

#include "framework/storage/StoredList.h"

namespace {
const StoredList<SimulatedOrder> orders("StandInStore/Orders");
}  // namespace

std::vector<SimulatedOrder> SimulatedOrders::ReadAll() { return orders.Read(); }

bool SimulatedOrders::HasOrderFor(const std::string& productId) {
    return std::ranges::count(orders.Read(), productId, &SimulatedOrder::Product) > 0;
}

bool SimulatedOrders::Save(const SimulatedOrder& order) {
    Delete(order.Transaction);
    orders.AppendToStorage(order);
    // Without a successful flush the new entry is taken out again, so the list holds no order
    // whose saving was reported as failed.
    if (Preferences::Flush()) return true;
    Delete(order.Transaction);
    return false;
}

void SimulatedOrders::Delete(const std::string& transactionId) {
    orders.EraseIf([&](const SimulatedOrder& order) { return order.Transaction == transactionId; });
}
