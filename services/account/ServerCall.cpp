// Sends calls to the game's server. Calls about an account need a token, which a sign-in provides.
#include "services/account/ServerCall.h"

#include "engine/device/Form.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "server/ApiCall.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Secrets.h"
#include "services/account/ServerRestore.h"
#include "services/web/ServerAddress.h"

namespace {
constexpr std::string_view AccountPlaceholder = "{id}";

// Whether the call is about an account. The server then requires the account's token.
bool NeedsAccount(const ServerCall& call) {
    return std::string_view(call.Path).find(AccountPlaceholder) != std::string::npos;
}

std::string BuildUrl(const std::string& path) { return GetServerAddress() + "/api/v1" + path; }

std::string BuildAccountUrl(const ServerCall& call, const std::string& accountId) {
    std::string path = call.Path;
    path.replace(path.find(AccountPlaceholder), AccountPlaceholder.size(), PercentEncode(accountId));
    return BuildUrl(path);
}

// Sets the trusted clock to the server time in the response, unless a time server has responded or the server runs on
// this device.
void UpdateServerTime(const WebResponse& response) {
    const bool needsServerTime = UnbiasedTime::IsUncertain() && UsesRemoteServer();
    const std::string* serverTimeText = FindValue(response.Headers, ResponseHeader::Time);
    DateTime serverTime;
    const bool hasServerTime = serverTimeText && FromText(*serverTimeText, serverTime);
    if (needsServerTime && hasServerTime) UnbiasedTime::SetServerTime(serverTime.AddSeconds(response.Age));
}

WebResponse MakeFailure(const std::string& message) { return {.Error = message}; }

Task<WebResponse> Send(WebRequest request) {
    WebResponse response = co_await Game().GetService<IWebRequestService>()->Send(std::move(request));
    UpdateServerTime(response);
    co_return response;
}

// A call about an account.
struct AccountCall {
    ServerCall Definition;
    WebRequest Request;
    std::string TargetAccountId;    // the account that the call is about; empty = the signed-in account
    std::string SignedInAccountId;  // when the call was created; the device can switch to another account since then
};

struct ResponseToToken {
    WebResponse Response;
    std::string UsedToken;  // the account's token that was sent with the call
};

// Sends a call with the token of the signed-in account. Signs in first if the device has no token, or only a token that
// the server has already rejected. `rejectedToken` is this rejected token, or an empty string.
Task<ResponseToToken> SendWithToken(AccountCall call, std::string rejectedToken) {
    const bool hasToken = co_await Game().GetService<IAuthenticatorService>()->FetchToken(rejectedToken);
    if (!hasToken) co_return {.Response = MakeFailure("No account is signed in")};
    const bool isForSignedInAccount = call.TargetAccountId.empty() || call.TargetAccountId == call.SignedInAccountId;
    // FetchToken() may have switched to another account.
    const std::string accountId = isForSignedInAccount ? Account::GetId() : call.TargetAccountId;
    const bool isOtherAccount = accountId != call.SignedInAccountId;
    if (isOtherAccount && call.Definition.FailsForOtherAccounts)
        co_return {.Response = MakeFailure("The device belongs to another account")};

    const std::string token = Secrets::GetAccountToken();
    call.Request.Url = BuildAccountUrl(call.Definition, accountId);
    call.Request.Token = token;
    call.Request.LastDatabaseId = ServerRestore::GetDatabaseIdAtLastSignIn();
    co_return {.Response = co_await Send(std::move(call.Request)), .UsedToken = token};
}

// Sends a call about an account. If the server rejects the token, repeats the call once with a new token. A token
// becomes invalid when the device signs in again, or when the server is restored from a backup.
Task<WebResponse> SendAccountCall(AccountCall call) {
    ResponseToToken first = co_await SendWithToken(call, /*rejectedToken=*/"");
    const bool isTokenRejected = first.Response.ResponseCode == HttpStatus::Forbidden;
    if (!isTokenRejected) co_return first.Response;
    ResponseToToken second = co_await SendWithToken(std::move(call), /*rejectedToken=*/first.UsedToken);
    co_return second.Response;
}
}  // namespace

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    const bool hasServices = Game().GetService<IWebRequestService>() && Game().GetService<IAuthenticatorService>();
    if (!hasServices) co_return MakeFailure("The game's services have not started");

    WebRequest request{.Name = call.Name,
                       .Method = call.Method,
                       .Timeout = call.Timeout,
                       .ApiKey = GetServerApiKey(),
                       .Payload = std::move(payload),
                       .HidesIdInLog = call.HidesIdInLog};
    if (NeedsAccount(call)) {
        AccountCall accountCall{.Definition = call,
                                .Request = std::move(request),
                                .TargetAccountId = userId,
                                .SignedInAccountId = Account::GetId()};
        co_return co_await SendAccountCall(std::move(accountCall));
    }
    request.Url = BuildUrl(call.Path);
    co_return co_await Send(std::move(request));
}
