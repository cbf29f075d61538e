// The commands that read and write the account's cloud save on the server. Each handler follows the same steps:
// 1. It sends one request to the server.
// 2. If the server accepts the request, the handler updates the signed-in account on this device.
// 3. It informs the rest of the game with a message.
#include "services/account/Commands.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/CloudRevisions.h"
#include "services/account/Messages.h"

namespace {
struct ReadSaveVersionRequest {
    static constexpr ServerCall Call{.Name = "ReadSaveVersionRequest",
                                     .Method = WebRequestMethod::Get,
                                     .Path = "/users/{id}/versions",
                                     .Timeout = 15};
    using Response = ReadSaveVersionResponse;
};
struct ReadUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "ReadUserMetadataRequest", .Method = WebRequestMethod::Get, .Path = "/users/{id}"};
    using Response = ReadUserMetadataResponse;
};
struct UpdateUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "UpdateUserMetadataRequest", .Method = WebRequestMethod::Put, .Path = "/users/{id}"};
    using Response = UpdateUserMetadataResponse;
    std::string Metadata, AppVersion;
    std::string SaveMark, Replaces;  // revision IDs of the new cloud save and of the one that it replaces
    FIELDS(Metadata, AppVersion, SaveMark, Replaces)
};

// Remembers the version of the cloud save that this device has last uploaded or downloaded.
void StoreCloudSaveVersion(int version) {
    Preferences::Set("cloud_save_version", version);
    Preferences::Flush();
}

// Called if the player has linked the account, but the response to the link request was lost. Does what this response
// would have caused: SetSignedInUser() also requests an upload of the progress on this device.
void CompleteLinking(const UserInfo& linkedUser) {
    Game().GetService<IAuthenticatorService>()->SetSignedInUser(linkedUser);
}

// Updates the signed-in account from the server's response. Ignores responses about other accounts.
void UpdateSignedInUser(const AccountIds& ids, const std::string& name, const std::string& avatar, bool isBanned) {
    UserInfo* user = Account::GetUser();
    const bool isSignedInToThisAccount = user && user->UserId == ids.Id;
    if (!isSignedInToThisAccount) return;
    UserInfo updatedUser = *user;
    updatedUser.DisplayName = name;
    updatedUser.PhotoUrl = avatar;
    updatedUser.Banned = isBanned;
    updatedUser.UpdateLinkedProviders(ids);
    const bool isNewlyLinked = updatedUser.HasLinkedSignInProvider() && !user->HasLinkedSignInProvider();
    if (isNewlyLinked) CompleteLinking(updatedUser);
    else *user = updatedUser;  // changes the account only in memory; the service saves it when the app is paused
}

void ApplyCloudSaveInfo(const CloudSaveInfo& info) {
    UpdateSignedInUser(info, info.Name, info.Avatar, info.IsPlayerBanned());
    StoreCloudSaveVersion(info.SaveVersion);
}

class ReadSaveVersionCommandHandler : public ICommandHandler<ReadSaveVersionCommand> {
    Task<ReadSaveVersionResponse> Execute(ReadSaveVersionCommand command) override {
        auto response = co_await CallServer(ReadSaveVersionRequest{}, command.UserId);
        if (!response.IsStatusOk()) co_return response;
        // Does not store the version, because this device does not have this cloud save yet.
        UpdateSignedInUser(response, response.UserName, response.UserAvatar, response.IsPlayerBanned());
        DispatchAccountMessage(ReadedSaveVersionMessage{response});
        co_return response;
    }
};

class ReadUserMetadataCommandHandler : public ICommandHandler<ReadUserMetadataCommand> {
    Task<ReadUserMetadataResponse> Execute(ReadUserMetadataCommand command) override {
        auto response = co_await CallServer(ReadUserMetadataRequest{}, command.UserId);
        if (!response.IsStatusOk()) co_return response;
        ApplyCloudSaveInfo(response);
        DispatchAccountMessage(ReadedUserMetadataMessage{response});
        co_return response;
    }
};

class UpdateUserMetadataCommandHandler : public ICommandHandler<UpdateUserMetadataCommand> {
    Task<UpdateUserMetadataResponse> Execute(UpdateUserMetadataCommand command) override {
        UpdateUserMetadataRequest request{.Metadata = std::move(command.Metadata),
                                          .AppVersion = GetSetting("Version"),
                                          .SaveMark = CloudRevisions::CreateRevisionId(),
                                          .Replaces = std::move(command.ReplacedRevisionId)};
        UpdateUserMetadataResponse response = co_await CallServer(std::move(request), command.UserId);
        if (!response.IsStatusOk()) co_return response;
        ApplyCloudSaveInfo(response);
        DispatchAccountMessage(UpdatedUserMetadataMessage{response});
        co_return response;
    }
};

class UpdateArenaScoreCommandHandler : public ICommandHandler<UpdateArenaScoreCommand> {
    Task<UpdateArenaScoreResponse> Execute(UpdateArenaScoreCommand command) override {
        return CallServer(UpdateArenaScoreRequest{command.Score, command.StartTime}, command.UserId);
    }
};
}  // namespace

void RegisterServerCommandHandlers() {
    auto* bus = Game().GetService<ICommandBusService>();
    if (!bus) return;
    bus->Register<ReadSaveVersionCommand>(std::make_shared<ReadSaveVersionCommandHandler>());
    bus->Register<ReadUserMetadataCommand>(std::make_shared<ReadUserMetadataCommandHandler>());
    bus->Register<UpdateUserMetadataCommand>(std::make_shared<UpdateUserMetadataCommandHandler>());
    bus->Register<UpdateArenaScoreCommand>(std::make_shared<UpdateArenaScoreCommandHandler>());
}
