#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Value.h"

// What the server answers with. The gift codes have three of their own.
namespace HttpStatus {
constexpr int Ok = 200;
constexpr int NoContent = 204;
constexpr int BadRequest = 400;
constexpr int Unauthorized = 401;  // the game's key, or a provider's proof, is not right
constexpr int Forbidden = 403;     // this is not the caller's account, or it is banned
constexpr int NotFound = 404;
constexpr int Conflict = 409;  // the cloud copy is one that the caller does not know
constexpr int TooLarge = 413;
constexpr int TooOften = 429;
constexpr int ServerError = 500;
constexpr int GiftExpired = 900;
constexpr int GiftUnknown = 901;
constexpr int GiftUsed = 902;
}  // namespace HttpStatus

// What an answer tells beside its body.
namespace ResponseHeader {
constexpr const char* Time = "server-time";
// Another one than before: the server may have forgotten something. The game's calls name the one that it knows.
constexpr const char* Mark = "server-mark";
}  // namespace ResponseHeader

// Thrown to end a call with that status. Nothing of the call is stored.
struct ApiError {
    int Status;
};

// One request whose key and token were found right.
struct ApiCall {
    std::string Account, Device;  // whose it is; empty for the calls that name no account
    std::string Sender;           // whoever has the address it came from
    DateTime Now;
    Value Body;
    std::string Mark;  // of the database that it is about

    static constexpr size_t MaxTextLength = 256;

    // Whether the body has that member.
    bool HasMember(std::string_view member) const;
    // A text of the body; empty if it is missing. Anything else, or a longer one, is refused.
    std::string GetText(std::string_view member, size_t maxLength = MaxTextLength) const;
    // The same where it must be there, and not empty.
    std::string GetRequiredText(std::string_view member, size_t maxLength = MaxTextLength) const;
};
