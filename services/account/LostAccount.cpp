// The message that the server has lost a linked account. It stays pending until the player has seen it.
#include "engine/device/Preferences.h"
#include "services/account/Account.h"

namespace {
const std::string PendingMessageKey = "account_lost";
}

void Account::MarkAccountAsLostByServer() { Preferences::Set(PendingMessageKey, 1); }

bool Account::IsLostAccountMessagePending() { return Preferences::HasKey(PendingMessageKey); }

bool Account::ClearLostAccountMessage() {
    const bool wasPending = IsLostAccountMessagePending();
    Preferences::Delete(PendingMessageKey);
    return wasPending;
}
