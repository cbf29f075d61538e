#include "save/events/Payment.h"

#include "server/Keys.h"

std::string Payment::Mark() const {
    constexpr size_t length = 12;
    return Keys::Hash(Transaction.substr(0, Transaction.find_last_not_of(AlongMark) + 1)).substr(0, length);
}
