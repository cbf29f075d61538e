// The calls that read and write the signed-in account on the server. Each handler sends one request, updates the
// account on this device, and informs the rest of the game with a message.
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
    static constexpr ServerCall Call{"ReadUserMetadataRequest", WebRequestMethod::Get, "/users/{id}"};
    using Response = ReadUserMetadataResponse;
};
struct UpdateUserMetadataRequest {
    static constexpr ServerCall Call{"UpdateUserMetadataRequest", WebRequestMethod::Put, "/users/{id}"};
    using Response = UpdateUserMetadataResponse;
    std::string Metadata, AppVersion, SaveMark, Replaces;
    FIELDS(Metadata, AppVersion, SaveMark, Replaces)
};

void StoreCloudSaveVersion(int version) {
    Preferences::Set("cloud_save_version", version);
    Preferences::Flush();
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
    if (isNewlyLinked) {
        // The player has linked the account, but the response to the link request was lost. SetSignedInUser() also does
        // what the response would have caused: it requests an upload of the progress on this device.
        Game().GetService<IAuthenticatorService>()->SetSignedInUser(updatedUser);
    } else {
        *user = updatedUser;  // changes the account only in memory; the service saves it when the app is paused
    }
}

void UpdateSignedInUser(const ReadSaveVersionResponse& response) {
    UpdateSignedInUser(response, response.UserName, response.UserAvatar, response.IsPlayerBanned());
}

void UpdateSignedInUser(const UpdateUserMetadataResponse& response) {
    UpdateSignedInUser(response, response.Name, response.Avatar, response.IsPlayerBanned());
}

void ReportDownload(const ReadUserMetadataResponse& response) {
    ReadedUserMetadataMessage message;
    static_cast<AccountIds&>(message) = response;
    message.Name = response.Name;
    message.Avatar = response.Avatar;
    message.Metadata = response.Metadata;
    message.Ban = response.Ban;
    message.SaveVersion = response.SaveVersion;
    message.AppVersion = response.AppVersion;
    message.CreatedAt = response.CreatedAt;
    message.UpdatedAt = response.UpdatedAt;
    DispatchAccountMessage(message);
}

void ReportUpload(const UpdateUserMetadataResponse& response) {
    UpdatedUserMetadataMessage message;
    static_cast<AccountIds&>(message) = response;
    message.Name = response.Name;
    message.Avatar = response.Avatar;
    message.Ban = response.Ban;
    message.SaveVersion = response.SaveVersion;
    message.UpdatedAt = response.UpdatedAt;
    DispatchAccountMessage(message);
}

void ReportSaveVersion(const ReadSaveVersionResponse& response) {
    ReadedSaveVersionMessage message;
    static_cast<AccountIds&>(message) = response;
    message.UserName = response.UserName;
    message.UserAvatar = response.UserAvatar;
    message.Ban = response.Ban;
    message.SaveVersion = response.SaveVersion;
    DispatchAccountMessage(message);
}

// Creates a request that replaces the account's cloud save. `SaveMark` is the server's name for a revision ID.
UpdateUserMetadataRequest CreateUploadRequest(std::string cloudSave, std::string replacedRevisionId) {
    return {.Metadata = std::move(cloudSave),
            .AppVersion = GetSetting("Version"),
            .SaveMark = CloudRevisions::CreateRevisionId(),
            .Replaces = std::move(replacedRevisionId)};
}

class ReadSaveVersionCommandHandler : public ICommandHandler<ReadSaveVersionCommand> {
    Task<ReadSaveVersionResponse> Execute(ReadSaveVersionCommand command) override {
        auto response = co_await CallServer(ReadSaveVersionRequest{}, command.UserId);
        if (!response.IsStatusOk()) co_return response;
        UpdateSignedInUser(response);
        ReportSaveVersion(response);
        co_return response;
    }
};

class ReadUserMetadataCommandHandler : public ICommandHandler<ReadUserMetadataCommand> {
    Task<ReadUserMetadataResponse> Execute(ReadUserMetadataCommand command) override {
        auto response = co_await CallServer(ReadUserMetadataRequest{}, command.UserId);
        if (!response.IsStatusOk()) co_return response;
        UpdateSignedInUser(response);
        StoreCloudSaveVersion(response.SaveVersion);
        ReportDownload(response);
        co_return response;
    }
};

class UpdateUserMetadataCommandHandler : public ICommandHandler<UpdateUserMetadataCommand> {
    Task<UpdateUserMetadataResponse> Execute(UpdateUserMetadataCommand command) override {
        UpdateUserMetadataRequest request =
            CreateUploadRequest(std::move(command.Metadata), std::move(command.ReplacedRevisionId));
        UpdateUserMetadataResponse response = co_await CallServer(std::move(request), command.UserId);
        if (!response.IsStatusOk()) co_return response;
        UpdateSignedInUser(response);
        StoreCloudSaveVersion(response.SaveVersion);
        ReportUpload(response);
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
