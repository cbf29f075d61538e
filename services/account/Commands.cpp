// The commands that screens send to the server. Three of them are about the account's cloud save. Their established
// names call it the metadata of the user:
//
//     ReadSaveVersionCommand      gets the version of the cloud save
//     ReadUserMetadataCommand     downloads the cloud save
//     UpdateUserMetadataCommand   uploads a cloud save
//     UpdateArenaScoreCommand     sends the player's score in the arena
//
// Each command has a handler, which sends a request to the server.
#include "services/account/Commands.h"

#include "framework/Settings.h"
#include "services/account/AccountUpdate.h"
#include "services/account/CloudRevisions.h"
#include "services/account/Messages.h"

namespace {
// If the server has accepted a request about the cloud save, updates the signed-in account on this device, and informs
// the rest of the game with a message. Returns the response.
template <class Message, class Response>
Response ApplyAndAnnounce(Response response) {
    if (!response.IsStatusOk()) return response;
    ApplyServerResponse(response);
    DispatchAccountMessage(Message{response});
    return response;
}

struct ReadSaveVersionRequest {
    static constexpr ServerCall Call{.Name = "ReadSaveVersionRequest",
                                     .Method = WebRequestMethod::Get,
                                     .Path = "/users/{id}/versions",
                                     .Timeout = 15};
    using Response = ReadSaveVersionResponse;
};
class ReadSaveVersionCommandHandler : public ICommandHandler<ReadSaveVersionCommand> {
    Task<ReadSaveVersionResponse> Execute(ReadSaveVersionCommand command) override {
        ReadSaveVersionResponse response = co_await CallServer(ReadSaveVersionRequest{}, command.UserId);
        co_return ApplyAndAnnounce<ReadedSaveVersionMessage>(std::move(response));
    }
};

struct ReadUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "ReadUserMetadataRequest", .Method = WebRequestMethod::Get, .Path = "/users/{id}"};
    using Response = ReadUserMetadataResponse;
};
class ReadUserMetadataCommandHandler : public ICommandHandler<ReadUserMetadataCommand> {
    Task<ReadUserMetadataResponse> Execute(ReadUserMetadataCommand command) override {
        ReadUserMetadataResponse response = co_await CallServer(ReadUserMetadataRequest{}, command.UserId);
        co_return ApplyAndAnnounce<ReadedUserMetadataMessage>(std::move(response));
    }
};

struct UpdateUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "UpdateUserMetadataRequest", .Method = WebRequestMethod::Put, .Path = "/users/{id}"};
    using Response = UpdateUserMetadataResponse;
    std::string Metadata, AppVersion;
    std::string SaveMark, Replaces;  // revision IDs of the new cloud save and of the one that it replaces
    FIELDS(Metadata, AppVersion, SaveMark, Replaces)
};
class UpdateUserMetadataCommandHandler : public ICommandHandler<UpdateUserMetadataCommand> {
    Task<UpdateUserMetadataResponse> Execute(UpdateUserMetadataCommand command) override {
        UpdateUserMetadataRequest request{.Metadata = std::move(command.Metadata),
                                          .AppVersion = GetSetting("Version"),
                                          .SaveMark = CloudRevisions::CreateRevisionId(),
                                          .Replaces = std::move(command.ReplacedRevisionId)};
        UpdateUserMetadataResponse response = co_await CallServer(std::move(request), command.UserId);
        co_return ApplyAndAnnounce<UpdatedUserMetadataMessage>(std::move(response));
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
