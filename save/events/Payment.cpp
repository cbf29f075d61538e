#include "save/events/Payment.h"

#include "server/Keys.h"

std::string Payment::GetHash() const {
    constexpr size_t length = 12;
    return Keys::HashSecret(Order.empty() ? Transaction : Order).substr(0, length);
}
