#pragma once
#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/RateLimiter.h"
#include "server/ServerSettings.h"

// Limits how many wrong gift codes players can enter, so that nobody can find a valid code by trying.
class GiftCodeAttempts {
public:
    GiftCodeAttempts(Database& database, const ServerSettings& settings);

    // Whether the caller may try a code now.
    bool AreAllowed(const ApiCall& call);
    // Called when the caller has entered a code that does not exist.
    void CountFailure(const ApiCall& call);

private:
    // Whether the caller's account is less than a day old.
    bool IsNewAccount(const ApiCall& call);

    Database& database;
    RateLimiter accountLimit, newAccountLimit, addressLimit;
};
