#include "services/account/Commands.h"

#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "services/account/Account.h"
#include "services/account/AuthenticatorService.h"
#include "services/account/CloudMarks.h"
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
    static constexpr ServerCall Call{"ReadUserMetadataRequest", WebRequestMethod::Get, "/users/{id}"};
    using Response = ReadUserMetadataResponse;
};
struct UpdateUserMetadataRequest {
    static constexpr ServerCall Call{"UpdateUserMetadataRequest", WebRequestMethod::Put, "/users/{id}"};
    using Response = UpdateUserMetadataResponse;
    std::string Metadata, AppVersion, SaveMark, Replaces;
    FIELDS(Metadata, AppVersion, SaveMark, Replaces)
};

void SaveCloudSaveVersion(int saveVersion) {
    Preferences::Set("cloud_save_version", saveVersion);
    Preferences::Flush();
}

void UpdateSignedInUser(const AccountIds& ids, const std::string& name, const std::string& avatar, int ban) {
    UserInfo* user = Account::GetUser();
    const bool hasSwitchedAccount = !user || user->UserId != ids.Id;
    if (hasSwitchedAccount) return;
    UserInfo updatedUser = *user;
    updatedUser.DisplayName = name;
    updatedUser.PhotoUrl = avatar;
    updatedUser.Banned = ban == 1;
    updatedUser.UpdateLinkedProviders(ids);
    // True if the link request succeeded but its response was lost.
    const bool isNewlyLinked = updatedUser.IsLinked() && !user->IsLinked();
    if (isNewlyLinked) Game().GetService<IAuthenticatorService>()->SetSignedInUser(updatedUser);
    else *user = updatedUser;  // changes the account only in memory; the service saves it when the app is paused
}

ReadedUserMetadataMessage CreateMessage(const ReadUserMetadataResponse& response) {
    const AccountIds& accountIds = response;
    ReadedUserMetadataMessage message{accountIds};
    message.Name = response.Name;
    message.Avatar = response.Avatar;
    message.Metadata = response.Metadata;
    message.Ban = response.Ban;
    message.SaveVersion = response.SaveVersion;
    message.AppVersion = response.AppVersion;
    message.CreatedAt = response.CreatedAt;
    message.UpdatedAt = response.UpdatedAt;
    return message;
}

UpdatedUserMetadataMessage CreateMessage(const UpdateUserMetadataResponse& response) {
    const AccountIds& accountIds = response;
    UpdatedUserMetadataMessage message{accountIds};
    message.Name = response.Name;
    message.Avatar = response.Avatar;
    message.Ban = response.Ban;
    message.SaveVersion = response.SaveVersion;
    message.UpdatedAt = response.UpdatedAt;
    return message;
}

class ReadSaveVersionCommandHandler : public ICommandHandler<ReadSaveVersionCommand> {
    Task<ReadSaveVersionResponse> Execute(ReadSaveVersionCommand command) override {
        auto response = co_await CallServer(ReadSaveVersionRequest{}, command.UserId);
        if (!response.IsStatusOk()) co_return response;
        UpdateSignedInUser(response, response.UserName, response.UserAvatar, response.Ban);
        DispatchAccountMessage(ReadedSaveVersionMessage{response, response.UserName, response.UserAvatar, response.Ban,
                                                        response.SaveVersion});
        co_return response;
    }
};

class ReadUserMetadataCommandHandler : public ICommandHandler<ReadUserMetadataCommand> {
    Task<ReadUserMetadataResponse> Execute(ReadUserMetadataCommand command) override {
        auto response = co_await CallServer(ReadUserMetadataRequest{}, command.UserId);
        if (!response.IsStatusOk()) co_return response;
        UpdateSignedInUser(response, response.Name, response.Avatar, response.Ban);
        SaveCloudSaveVersion(response.SaveVersion);
        DispatchAccountMessage(CreateMessage(response));
        co_return response;
    }
};

class UpdateUserMetadataCommandHandler : public ICommandHandler<UpdateUserMetadataCommand> {
    Task<UpdateUserMetadataResponse> Execute(UpdateUserMetadataCommand command) override {
        UpdateUserMetadataRequest request{.Metadata = std::move(command.Metadata),
                                          .AppVersion = GetSetting("Version"),
                                          .SaveMark = CloudMarks::CreateRevisionId(),
                                          .Replaces = std::move(command.ReplacedRevisionId)};
        auto response = co_await CallServer(std::move(request), command.UserId);
        if (!response.IsStatusOk()) co_return response;
        UpdateSignedInUser(response, response.Name, response.Avatar, response.Ban);
        SaveCloudSaveVersion(response.SaveVersion);
        DispatchAccountMessage(CreateMessage(response));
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
