#pragma once
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Value.h"

// Status codes of the server's responses. The codes from 900 are only used for gift codes.
namespace HttpStatus {
constexpr int Ok = 200;
constexpr int NoContent = 204;
constexpr int BadRequest = 400;
constexpr int Unauthorized = 401;  // the game's key or the provider's token is invalid
constexpr int Forbidden = 403;     // the account belongs to another player or is banned
constexpr int NotFound = 404;
constexpr int Conflict = 409;  // the stored cloud save is not the one that the caller wants to replace
constexpr int TooLarge = 413;
constexpr int TooOften = 429;
constexpr int ServerError = 500;
constexpr int GiftExpired = 900;
constexpr int GiftUnknown = 901;
constexpr int GiftUsed = 902;
}  // namespace HttpStatus

// Headers of the server's responses.
namespace ResponseHeader {
constexpr const char* Time = "server-time";
// ID of the database. If it changes, the server may have lost data. The game sends the last ID that it received.
constexpr const char* DatabaseId = "server-mark";
}  // namespace ResponseHeader

// Headers of the game's requests.
namespace RequestHeader {
constexpr const char* ApiKey = "x-api-key";
constexpr const char* Authorization = "Authorization";
// ID of the database that the game last used. Has the same name as the header of the response.
constexpr const char* LastDatabaseId = ResponseHeader::DatabaseId;
}  // namespace RequestHeader

// Thrown to end a call with this status. Rolls back all changes of the call.
struct ApiError {
    int Status;
};

// An authenticated request.
struct ApiCall {
    std::string Account, Device;  // the caller's account and device; empty for calls without an account
    std::string Sender;           // ID of the caller's network address
    DateTime Now;
    Value Body;
    std::string DatabaseId;  // ID of the database

    static constexpr size_t MaxTextLength = 256;

    // Whether the body contains this member.
    bool HasMember(std::string_view memberName) const;
    // Returns a text from the body, or an empty string if it is missing. Throws ApiError if the member is too long or
    // not a text.
    std::string GetText(std::string_view memberName, size_t maxLength = MaxTextLength) const;
    // Returns a text from the body. Throws ApiError if it is missing or empty.
    std::string GetRequiredText(std::string_view memberName, size_t maxLength = MaxTextLength) const;
};
