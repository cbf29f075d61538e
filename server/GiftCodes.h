#pragma once
#include <optional>

#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/RateLimiter.h"
#include "server/ServerSettings.h"

struct GiftCode {
    static constexpr size_t MaxLength = 24;  // maximum number of characters that players can enter

    std::string Code;
    std::string Value;                  // a product of the store, or rewards separated by |
    std::optional<int> Uses;            // number of uses for all accounts together; nullopt = unlimited
    std::optional<DateTime> ExpiresAt;  // nullopt = never expires
};

// Gift codes. Each account, device and saved game can redeem a code once.
class GiftCodes {
public:
    GiftCodes(Database& database, const ServerSettings& settings);

    // Adds a code, whose value must be valid. Returns false if the code already exists.
    bool AddCode(const GiftCode& gift);
    // Marks the code as used by the caller and returns its value. A code without remaining uses counts as expired. If
    // the response was lost, the game can repeat the request and gets the same response, even from another account. The
    // member "Claim" of the request contains a random ID, which is the same in all repetitions.
    Value RedeemCode(const ApiCall& call);
    // Returns the same response as RedeemCode(), but does not use up the code. The game calls this first to check
    // whether the player can use the reward.
    Value PreviewCode(const ApiCall& call);

private:
    bool CanTryCode(const ApiCall& call);
    void CountFailedAttempt(const ApiCall& call);
    // Returns the gift code that the player has entered, as it is written in the database. Players can ignore upper and
    // lower case. If the code does not exist, counts a failed attempt and throws ApiError.
    std::string GetExistingCode(const ApiCall& call);
    // Returns the response to an earlier request for this code with the same request ID, or null if there is none.
    Value FindPreviousResponse(const std::string& code, const std::string& requestId);
    // Reduces the remaining uses of the code and returns its value. Throws ApiError if the code has expired or has no
    // uses left.
    Value DeductUseAndReadGift(const ApiCall& call, const std::string& code);
    // Whether the caller's account is less than a day old.
    bool IsNewAccount(const ApiCall& call);
    // Records the use of a code by the caller's account, device and saved game. Throws ApiError if one of them has
    // already used the code.
    void RecordUseByCaller(const ApiCall& call, const std::string& code);
    // Records that a code was used. `userId` is the ID of the account, device or saved game that has used the code. It
    // can also be the ID of a request, so that the server recognizes repetitions of this request. Throws ApiError if
    // the code was already used with this ID.
    void RecordUse(const std::string& userId, const std::string& code);

    Database& database;
    RateLimiter accountLimit, newAccountLimit, addressLimit;  // limits for attempts with codes that do not exist
};
