#pragma once
#include "engine/device/Task.h"
#include "services/web/WebRequestService.h"

// A call about an account. The server requires the account's token, which a sign-in provides.
struct AccountCall {
    static constexpr std::string_view IdPlaceholder = "{id}";

    std::string Path;  // contains `IdPlaceholder` instead of the account's ID
    WebRequest Request;
    std::string TargetAccountId;    // the account that the call is about; empty = the signed-in account
    std::string SignedInAccountId;  // when the call was created; the device can switch to another account since then
    bool FailsForOtherAccounts = false;  // see ServerCall
};
// Sends a call about an account. If the server rejects the token, repeats the call once with a new token.
Task<WebResponse> SendAccountCall(AccountCall call);

// Sends a request to the path of the current server. Also sets the trusted clock if the response contains the first
// reliable time.
Task<WebResponse> SendRequest(std::string path, WebRequest request);
