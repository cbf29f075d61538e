#pragma once
#include <optional>

#include "engine/device/Database.h"
#include "server/GiftCodeAttempts.h"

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
    GiftCodes(Database& database, const ServerSettings& settings) : database(database), attempts(database, settings) {}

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
    // Returns the code as it is written in the database, because players can ignore upper and lower case. Returns
    // nullopt if the code does not exist.
    std::optional<std::string> FindCode(const std::string& enteredCode);
    // Returns the response to an earlier request for this code with the same request ID, or null if there is none.
    Value FindPreviousResponse(const std::string& code, const std::string& requestId);
    // Records that the caller's account, device and saved game have used the code. Throws ApiError if one of them has
    // already used it.
    void RecordFirstUseByCaller(const ApiCall& call, const std::string& code);
    // Records that a code was used. `user` identifies an account, a device, a saved game or a request. Throws ApiError
    // if the same user has already used the code.
    void RecordFirstUse(const std::string& code, const std::string& user);
    // Reduces the remaining uses of the code and returns its value. Throws ApiError if the code has expired or has no
    // uses left.
    Value DeductUseAndReadGift(const ApiCall& call, const std::string& code);

    Database& database;
    GiftCodeAttempts attempts;
};
