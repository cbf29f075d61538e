#include "services/account/ServerCall.h"

#include <fmt/core.h>

#include "framework/Settings.h"
#include "server/Call.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/Secrets.h"
#include "services/web/ServerAddress.h"

namespace {
constexpr std::string_view IdMark = "{id}";

// Whatever it holds, it stays one segment of a path.
std::string Escaped(const std::string& id) {
    std::string segment;
    for (unsigned char letter : id) {
        if (std::isalnum(letter) || letter == '-' || letter == '_') segment += char(letter);
        else segment += fmt::format("%{:02X}", letter);
    }
    return segment;
}

WebResponse Failure(const std::string& why) { return {.Error = why}; }
}  // namespace

Task<WebResponse> SendToServer(ServerCall call, Value payload, std::string userId) {
    auto* web = Game().GetService<IWebRequestService>();
    auto* account = Game().GetService<IAuthenticatorService>();
    if (!web || !account) co_return Failure("There is no way to the server");

    std::string path = call.Path, token;
    if (size_t mark = path.find(IdMark); mark != path.npos) {
        bool isOwn = userId.empty() || userId == Account::Id();
        if (!co_await account->FetchToken()) co_return Failure("Nobody is signed in");
        if (isOwn) userId = Account::Id();  // the server may just have named another
        if (userId.empty()) co_return Failure("Nobody is signed in");
        path.replace(mark, IdMark.size(), Escaped(userId));
        token = Secrets::Token();
    }
    WebResponse response = co_await web->Send({call.Name, call.Method, ServerAddress() + "/api/v1" + path, call.Timeout,
                                               Setting("ApiKey"), token, std::move(payload), call.HasSecretId});
    bool isStale = response.ResponseCode == Status::Forbidden && token == Secrets::Token();
    if (isStale) Secrets::SetToken("");  // the next call fetches a new one
    co_return response;
}
