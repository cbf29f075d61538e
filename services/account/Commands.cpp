// The handlers of the commands that screens send to the server. The command bus passes each command to its handler. The
// handler sends the request of the same name, and returns the server's response.
//
// CloudSaveCalls.h and ArenaCalls.h define the requests. Their established names call the cloud save "user metadata".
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

class ReadSaveVersionCommandHandler : public ICommandHandler<ReadSaveVersionCommand> {
    Task<ReadSaveVersionResponse> Execute(ReadSaveVersionCommand command) override {
        return CallServerAndAnnounce<ReadedSaveVersionMessage>(ReadSaveVersionRequest{}, command.UserId);
    }
};

class ReadUserMetadataCommandHandler : public ICommandHandler<ReadUserMetadataCommand> {
    Task<ReadUserMetadataResponse> Execute(ReadUserMetadataCommand command) override {
        return CallServerAndAnnounce<ReadedUserMetadataMessage>(ReadUserMetadataRequest{}, command.UserId);
    }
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

// The score is not a part of the account, so nothing has to be updated here.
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
