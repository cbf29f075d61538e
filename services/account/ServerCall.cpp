#include "services/account/ServerCall.h"

#include "engine/device/Form.h"
#include "server/Call.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Secrets.h"
#include "services/web/ServerAddress.h"

namespace {
constexpr std::string_view IdMark = "{id}";

WebResponse Failure(const std::string& why) { return {.Error = why}; }
}  // namespace

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    auto* web = Game().GetService<IWebRequestService>();
    auto* account = Game().GetService<IAuthenticatorService>();
    if (!web || !account) co_return Failure("There is no way to the server");

    std::string path = call.Path;
    WebRequest request{.Name = call.Name,
                       .Method = call.Method,
                       .Timeout = call.Timeout,
                       .ApiKey = ServerKey(),
                       .Payload = std::move(payload),
                       .HasSecretId = call.HasSecretId};
    size_t mark = path.find(IdMark);
    if (mark == path.npos) {
        request.Url = ServerAddress() + "/api/v1" + path;
        co_return co_await web->Send(std::move(request));
    }

    if (userId.empty()) userId = Account::Id();
    bool isOwn = userId == Account::Id();
    WebResponse response;
    // A refusal may only mean that the device has signed in again meanwhile: then once more, with a new token.
    for (int attempt = 0; attempt < 2; attempt++) {
        if (!co_await account->FetchToken()) co_return Failure("Nobody is signed in");
        bool hasMoved = isOwn && userId != Account::Id();  // the server has just named another
        if (hasMoved && call.IsForOneAccount) co_return Failure("The device belongs to another account");
        if (hasMoved) userId = Account::Id();
        request.Url =
            ServerAddress() + "/api/v1" + std::string(path).replace(mark, IdMark.size(), PercentEncoded(userId));
        request.Token = Secrets::Token();
        response = co_await web->Send(request);
        if (!isOwn || response.ResponseCode != Status::Forbidden) break;
        bool isOutdated = attempt == 0 && request.Token == Secrets::Token();  // a new one would not be refused for that
        if (isOutdated) Secrets::SetToken("");
    }
    co_return response;
}
