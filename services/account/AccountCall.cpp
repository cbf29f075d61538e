#include "services/account/AccountCall.h"

#include "engine/device/Form.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Secrets.h"
#include "services/account/ServerRestore.h"

namespace {
struct Attempt {
    WebResponse Response;
    std::string UsedToken;  // the account's token that was sent with the call
};

// Sends the call with the token of the signed-in account. Signs in first if the device has no token, or only a token
// that the server has already rejected. `rejectedToken` is this rejected token, or an empty string.
Task<Attempt> SendWithToken(AccountCall call, std::string rejectedToken) {
    const bool hasToken = co_await Game().GetService<IAuthenticatorService>()->FetchToken(rejectedToken);
    if (!hasToken) co_return {.Response = {.Error = "No account is signed in"}};
    const bool isForSignedInAccount = call.TargetAccountId.empty() || call.TargetAccountId == call.SignedInAccountId;
    // FetchToken() may have switched to another account.
    const std::string accountId = isForSignedInAccount ? Account::GetId() : call.TargetAccountId;
    const bool isOtherAccount = accountId != call.SignedInAccountId;
    if (isOtherAccount && call.FailsForOtherAccounts)
        co_return {.Response = {.Error = "The device belongs to another account"}};

    const std::string token = Secrets::GetAccountToken();
    std::string path = call.Path;
    path.replace(path.find(AccountCall::IdPlaceholder), AccountCall::IdPlaceholder.size(), PercentEncode(accountId));
    call.Request.Token = token;
    call.Request.LastDatabaseId = ServerRestore::GetDatabaseIdAtLastSignIn();
    co_return {.Response = co_await SendRequest(path, std::move(call.Request)), .UsedToken = token};
}
}  // namespace

Task<WebResponse> SendAccountCall(AccountCall call) {
    const Attempt firstAttempt = co_await SendWithToken(call, /*rejectedToken=*/"");
    // A token becomes invalid when the device signs in again, or when the server is restored from a backup.
    const bool isTokenRejected = firstAttempt.Response.ResponseCode == HttpStatus::Forbidden;
    if (!isTokenRejected) co_return firstAttempt.Response;
    const Attempt secondAttempt = co_await SendWithToken(std::move(call), /*rejectedToken=*/firstAttempt.UsedToken);
    co_return secondAttempt.Response;
}
