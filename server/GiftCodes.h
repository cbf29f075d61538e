#pragma once
#include <optional>

#include "engine/device/Database.h"
#include "server/Allowance.h"
#include "server/Call.h"
#include "server/ServerSettings.h"

struct GiftCode {
    static constexpr size_t Longest = 24;  // signs that the game lets a player type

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
    Value Redeem(const Call& call);
    // Answers as Redeem would, and uses nothing up: the player may have no use for it yet.
    Value Preview(const Call& call);

private:
    bool MayGuess(const Call& call);
    void NoteGuess(const Call& call);
    // Whether the caller's account is not a day old.
    bool IsNew(const Call& call);
    // Notes that account, device, progress or claim. False: it has had the code before.
    bool IsFirst(const std::string& code, const std::string& who);

    Database& database;
    Allowance guesses, guessesOfNew, guessesFromAddress;  // codes that do not exist
};
