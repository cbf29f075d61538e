#pragma once
#include "services/web/ResponseParser.h"

// Describes a call to the game's server. Each request is a struct that contains its `Call`, its `Response` type and the
// FIELDS of its body.
struct ServerCall {
    const char* Name;
    WebRequestMethod Method;
    const char* Path;           // relative to /api/v1; {id} is replaced by the account's ID
    int Timeout = 0;            // seconds; 0 = no limit while data is transferred
    bool HidesIdInLog = false;  // keeps `Id` and `Name` out of the log
    // The device may have to sign in before it sends the call, and the sign-in can switch to another account. If this
    // flag is true, the call fails in this case. If the flag is false, the call is sent for the new account.
    bool FailsForOtherAccounts = false;
};

// Sends a call to the server. If the path contains an account's ID, also sends the account's token. If the server
// rejects this token, repeats the call once with a new token. Uses the signed-in account if `userId` is empty.
Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId);

// Sends a request such as ReadArenaTimeRequest, and parses its response. If the server or the connection fails, the
// response contains the error. Throws if the response is invalid.
template <class R>
Task<typename R::Response> CallServer(R request, std::string userId = "") {
    Value payload;
    if constexpr (HasFields<R>) payload = MakeValue(request);
    WebResponse response = co_await SendToServer(R::Call, std::move(payload), std::move(userId));
    co_return ResponseParser::ParseResponseAs<typename R::Response>(std::move(response));
}
