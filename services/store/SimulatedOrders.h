#pragma once
#include "engine/base/Fields.h"

// An order in the simulated store.
struct SimulatedOrder {
    std::string Transaction, Product;
    std::string Payload;  // the text that the game has added to the order
    bool IsPaid = false;
    FIELDS(Transaction, Product, Payload, IsPaid)
};

// The orders that the game has not finished yet. They still exist after a restart.
namespace SimulatedOrders {

std::vector<SimulatedOrder> ReadAll();
bool HasOrderFor(const std::string& productId);
// Adds an order, or replaces the order with the same transaction. If the preferences cannot be written, deletes the
// order and returns false.
bool Save(const SimulatedOrder& order);
void Delete(const std::string& transactionId);

}  // namespace SimulatedOrders
