#include "save/events/Payment.h"

#include "server/Keys.h"

std::string Payment::GetMark() const {
    constexpr size_t length = 12;
    return Keys::Hash(Order.empty() ? Transaction : Order).substr(0, length);
}
