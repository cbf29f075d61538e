#pragma once
#include "services/web/ResponseParser.h"

// One of the calls that the game's server knows. A request is a struct with its `Call`, its `Response` and the FIELDS
// of its body.
struct ServerCall {
    const char* Name;
    WebRequestMethod Method;
    const char* Path;              // under /api/v1; {id} is an account
    int Timeout = 0;               // seconds; 0: as long as something moves
    bool HasSecretId = false;      // its Id and Name stay out of the log
    bool IsForOneAccount = false;  // fails where the server says meanwhile that the device belongs to another one
};

// Sends it with the game's key, and with the account's token if it names an account. That is the signed-in one unless
// another is given; with none, the response is a failure. Where the server refuses the token, a new one is fetched and
// the call repeated once.
Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId);

// co_await AskServer(ReadArenaTimeRequest{}): the response says whether it went well. An answer that makes no sense is
// thrown.
template <class R>
Task<typename R::Response> CallServer(R request, std::string userId = "") {
    Value payload;
    if constexpr (HasFields<R>) payload = WriteValue(request);
    WebResponse sent = co_await SendToServer(R::Call, std::move(payload), std::move(userId));
    co_return ResponseParser::ParseAs<typename R::Response>(std::move(sent));
}
