#pragma once
#include <optional>

#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/RateLimiter.h"
#include "server/ServerSettings.h"

struct GiftCode {
    static constexpr size_t MaxLength = 24;  // signs that the game lets a player type

    std::string Code;
    std::string Value;                  // a product of the store, or rewards joined by |
    std::optional<int> Uses;            // by all accounts together; none: no limit
    std::optional<DateTime> ExpiresAt;  // none: never
};

// Codes that pay each account once, each device, and each progress, wherever its cloud copy goes.
class GiftCodes {
public:
    GiftCodes(Database& database, const ServerSettings& settings);

    // The server cannot tell what a value means: whoever adds a code has checked it. False: that code exists.
    bool Add(const GiftCode& gift);
    // Marks the code as used by the caller and tells its value. One that others have used up counts as expired. The
    // answer may get lost: who asks again with the same Claim is told again, whatever account he has by then, and uses
    // nothing up.
    Value Redeem(const ApiCall& call);
    // Answers as Redeem would, and uses nothing up: the player may have no use for it yet.
    Value Preview(const ApiCall& call);

private:
    bool CanTryCode(const ApiCall& call);
    void CountFailedTry(const ApiCall& call);
    // Whether the caller's account is not a day old.
    bool IsNewAccount(const ApiCall& call);
    // Notes that account, device, progress or claim. False: it has had the code before.
    bool MarkUsedBy(const std::string& code, const std::string& user);

    Database& database;
    RateLimiter guesses, guessesOfNew, guessesFromAddress;  // codes that do not exist
};
