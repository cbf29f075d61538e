// The commands that screens send to the server. Three of them are about the account's cloud save. Their established
// names call it the metadata of the user:
//
//     ReadSaveVersionCommand      gets the version of the cloud save
//     ReadUserMetadataCommand     downloads the cloud save
//     UpdateUserMetadataCommand   uploads a cloud save
//     UpdateArenaScoreCommand     sends the player's score in the arena
//
// The command bus passes each command to its handler. The handler sends a request to the server, and returns the
// response.
#include "services/account/Commands.h"

#include "framework/Settings.h"
#include "services/account/AccountUpdate.h"
#include "services/account/CloudRevisions.h"
#include "services/account/Messages.h"

namespace {
// Sends a request about the cloud save. If the server accepts it, updates the signed-in account on this device, and
// informs the rest of the game with a message.
template <class Message, class Request>
Task<typename Request::Response> CallServerAndAnnounce(Request request, std::string userId) {
    typename Request::Response response = co_await CallServer(std::move(request), std::move(userId));
    if (response.IsStatusOk()) {
        ApplyServerResponse(response);
        DispatchAccountMessage(Message{response});
    }
    co_return response;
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
        return CallServerAndAnnounce<ReadedSaveVersionMessage>(ReadSaveVersionRequest{}, command.UserId);
    }
};

struct ReadUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "ReadUserMetadataRequest", .Method = WebRequestMethod::Get, .Path = "/users/{id}"};
    using Response = ReadUserMetadataResponse;
};
class ReadUserMetadataCommandHandler : public ICommandHandler<ReadUserMetadataCommand> {
    Task<ReadUserMetadataResponse> Execute(ReadUserMetadataCommand command) override {
        return CallServerAndAnnounce<ReadedUserMetadataMessage>(ReadUserMetadataRequest{}, command.UserId);
    }
};

struct UpdateUserMetadataRequest {
    static constexpr ServerCall Call{
        .Name = "UpdateUserMetadataRequest", .Method = WebRequestMethod::Put, .Path = "/users/{id}"};
    using Response = UpdateUserMetadataResponse;
    std::string Metadata, AppVersion, RevisionId, ReplacedRevisionId;
    FIELDS(Metadata, AppVersion, StoredAs("SaveMark") = RevisionId, StoredAs("Replaces") = ReplacedRevisionId)
};
class UpdateUserMetadataCommandHandler : public ICommandHandler<UpdateUserMetadataCommand> {
    Task<UpdateUserMetadataResponse> Execute(UpdateUserMetadataCommand command) override {
        UpdateUserMetadataRequest request{.Metadata = std::move(command.Metadata),
                                          .AppVersion = GetSetting("Version"),
                                          .RevisionId = CloudRevisions::CreateRevisionId(),
                                          .ReplacedRevisionId = std::move(command.ReplacedRevisionId)};
        return CallServerAndAnnounce<UpdatedUserMetadataMessage>(std::move(request), command.UserId);
    }
};

// ArenaCalls.h defines the request, together with the other requests about the arena.
class UpdateArenaScoreCommandHandler : public ICommandHandler<UpdateArenaScoreCommand> {
    Task<UpdateArenaScoreResponse> Execute(UpdateArenaScoreCommand command) override {
        return CallServer(UpdateArenaScoreRequest{command.Score, command.StartTime}, command.UserId);
    }
};
}  // namespace

void RegisterServerCommandHandlers() {
    auto* bus = Game().GetService<ICommandBusService>();
    if (!bus) return;  // Execute() then reports the missing bus
    bus->Register<ReadSaveVersionCommand>(std::make_shared<ReadSaveVersionCommandHandler>());
    bus->Register<ReadUserMetadataCommand>(std::make_shared<ReadUserMetadataCommandHandler>());
    bus->Register<UpdateUserMetadataCommand>(std::make_shared<UpdateUserMetadataCommandHandler>());
    bus->Register<UpdateArenaScoreCommand>(std::make_shared<UpdateArenaScoreCommandHandler>());
}
