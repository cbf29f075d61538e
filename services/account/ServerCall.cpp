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

Task<WebResponse> Send(IWebRequestService& web, WebRequest request) {
    WebResponse response = co_await web.Send(std::move(request));
    UpdateServerTime(response);
    co_return response;
}

// A call about an account.
struct AccountCall {
    ServerCall Definition;
    WebRequest Request;
    std::string InitialAccountId;  // the signed-in account when the call was created
    std::string UserId;            // the account that the call is about; empty = the signed-in account

    bool IsForSignedInAccount() const { return UserId.empty() || UserId == InitialAccountId; }
};

// Sends a call with the token of the signed-in account. Signs in first if the device has no token, or only a token that
// the server has already rejected. `rejectedToken` is this rejected token, or an empty string. Stores the used token in
// `call.Request`.
Task<WebResponse> SendWithToken(IWebRequestService& web, IAuthenticatorService& authenticator, AccountCall& call,
                                std::string rejectedToken) {
    const bool hasToken = co_await authenticator.FetchToken(rejectedToken);
    if (!hasToken) co_return MakeFailure("No account is signed in");
    const std::string currentAccountId = Account::GetId();  // FetchToken() may have switched to another account
    const std::string accountId = call.IsForSignedInAccount() ? currentAccountId : call.UserId;
    const bool isOtherAccount = accountId != call.InitialAccountId;
    if (isOtherAccount && call.Definition.FailsForOtherAccounts)
        co_return MakeFailure("The device belongs to another account");

    call.Request.Url = BuildAccountUrl(call.Definition, accountId);
    call.Request.Token = Secrets::GetAccountToken();
    call.Request.LastDatabaseId = ServerRestore::GetDatabaseIdAtLastSignIn();
    co_return co_await Send(web, call.Request);
}

// Sends a call about an account. If the server rejects the token, repeats the call once with a new token. A token
// becomes invalid when the device signs in again, or when the server is restored from a backup.
Task<WebResponse> SendAccountCall(IWebRequestService& web, IAuthenticatorService& authenticator, AccountCall call) {
    WebResponse response = co_await SendWithToken(web, authenticator, call, /*rejectedToken=*/"");
    const bool isTokenRejected = response.ResponseCode == HttpStatus::Forbidden;
    if (!isTokenRejected) co_return response;
    const std::string rejectedToken = call.Request.Token;  // the token that SendWithToken() has used
    co_return co_await SendWithToken(web, authenticator, call, rejectedToken);
}
}  // namespace

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    auto* web = Game().GetService<IWebRequestService>();
    auto* authenticator = Game().GetService<IAuthenticatorService>();
    if (!web || !authenticator) co_return MakeFailure("The game's services have not started");

    WebRequest request{.Name = call.Name,
                       .Method = call.Method,
                       .Timeout = call.Timeout,
                       .ApiKey = GetServerApiKey(),
                       .Payload = std::move(payload),
                       .HidesIdInLog = call.HidesIdInLog};
    if (NeedsAccount(call)) {
        AccountCall accountCall{
            .Definition = call, .Request = std::move(request), .InitialAccountId = Account::GetId(), .UserId = userId};
        co_return co_await SendAccountCall(*web, *authenticator, std::move(accountCall));
    }
    request.Url = BuildUrl(call.Path);
    co_return co_await Send(*web, std::move(request));
}
