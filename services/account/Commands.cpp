#include "services/account/Commands.h"

#include "framework/Settings.h"
#include "services/account/Account.h"
#include "services/account/CloudVersion.h"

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
    static constexpr ServerCall Call{.Name = "UpdateUserMetadataRequest",
                                     .Method = WebRequestMethod::Put,
                                     .Path = "/users/{id}",
                                     .IsForOneAccount = true};
    using Response = UpdateUserMetadataResponse;
    std::string Metadata, AppVersion, SaveMark;
    FIELDS(Metadata, AppVersion, SaveMark)
};

// In memory only: the account is saved at its own times.
void UpdateUser(const AccountIds& ids, const std::string& name, const std::string& avatar, int ban) {
    UserInfo* user = Account::User();
    if (!user) return;
    user->DisplayName = name;
    user->PhotoUrl = avatar;
    user->Banned = ban == 1;
    user->SetProviders(ids);
}

class ReadSaveVersionCommandHandler : public ICommandHandler<ReadSaveVersionCommand> {
    Task<ReadSaveVersionResponse> Execute(ReadSaveVersionCommand command) override {
        auto response = co_await AskServer(ReadSaveVersionRequest{}, command.UserId);
        if (response.IsParsed()) UpdateUser(response, response.UserName, response.UserAvatar, response.Ban);
        co_return response;
    }
};

class ReadUserMetadataCommandHandler : public ICommandHandler<ReadUserMetadataCommand> {
    Task<ReadUserMetadataResponse> Execute(ReadUserMetadataCommand command) override {
        auto response = co_await AskServer(ReadUserMetadataRequest{}, command.UserId);
        if (!response.IsParsed()) co_return response;
        if (Account::User() && !response.Id.empty()) Account::User()->UserId = response.Id;
        UpdateUser(response, response.Name, response.Avatar, response.Ban);
        CloudVersion::Fetched({response.SaveVersion, response.SaveMark});
        co_return response;
    }
};

class UpdateUserMetadataCommandHandler : public ICommandHandler<UpdateUserMetadataCommand> {
    Task<UpdateUserMetadataResponse> Execute(UpdateUserMetadataCommand command) override {
        UpdateUserMetadataRequest request{std::move(command.Metadata), Setting("Version"), CloudVersion::NewMark()};
        auto response = co_await AskServer(std::move(request), command.UserId);
        if (!response.IsParsed()) co_return response;
        UpdateUser(response, response.Name, response.Avatar, response.Ban);
        CloudVersion::Stored({response.SaveVersion, response.SaveMark});
        co_return response;
    }
};

class UpdateArenaScoreCommandHandler : public ICommandHandler<UpdateArenaScoreCommand> {
    Task<UpdateArenaScoreResponse> Execute(UpdateArenaScoreCommand command) override {
        return AskServer(UpdateArenaScoreRequest{command.Score}, command.UserId);
    }
};
}  // namespace

void RegisterServerCommands() {
    auto* bus = Game().GetService<ICommandBusService>();
    if (!bus) return;
    bus->Register<ReadSaveVersionCommand>(std::make_shared<ReadSaveVersionCommandHandler>());
    bus->Register<ReadUserMetadataCommand>(std::make_shared<ReadUserMetadataCommandHandler>());
    bus->Register<UpdateUserMetadataCommand>(std::make_shared<UpdateUserMetadataCommandHandler>());
    bus->Register<UpdateArenaScoreCommand>(std::make_shared<UpdateArenaScoreCommandHandler>());
}
