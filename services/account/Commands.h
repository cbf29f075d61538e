#pragma once
#include "engine/base/DateTime.h"
#include "framework/CommandBus.h"
#include "services/account/ArenaCalls.h"
#include "services/account/UserInfo.h"

// Commands that screens can send to the server. The three commands about the cloud save also update the signed-in
// account.

struct ReadSaveVersionResponse : WebResponse, AccountIds {
    std::string UserName, UserAvatar;
    int Ban = 0, SaveVersion = 0;
    std::string SaveMark;
    FIELDS_AFTER(AccountIds, UserName, UserAvatar, Ban, SaveVersion, SaveMark)
};
// Returns the version and mark of the account's cloud save. The version is 0 if there is none.
struct ReadSaveVersionCommand {
    using Response = ReadSaveVersionResponse;
    std::string UserId;
};

struct UpdateUserMetadataResponse : WebResponse, AccountIds {
    std::string Name, Avatar;
    int Ban = 0, SaveVersion = 0;
    std::string SaveMark;
    DateTime UpdatedAt;
    FIELDS_AFTER(AccountIds, Name, Avatar, Ban, SaveVersion, SaveMark, UpdatedAt)
};
// Uploads a cloud save, which replaces the cloud save with the mark `ReplacedRevisionId`. If this mark is empty, the
// account must not have a cloud save yet. If the server has another cloud save, it keeps it and returns a conflict.
struct UpdateUserMetadataCommand {
    using Response = UpdateUserMetadataResponse;
    std::string UserId, Metadata, ReplacedRevisionId;
};

struct ReadUserMetadataResponse : UpdateUserMetadataResponse {
    std::string Metadata, AppVersion;
    DateTime CreatedAt;
    FIELDS_AFTER(UpdateUserMetadataResponse, Metadata, AppVersion, CreatedAt)
};
// Downloads the cloud save. `Metadata` is empty if there is none.
struct ReadUserMetadataCommand {
    using Response = ReadUserMetadataResponse;
    std::string UserId;
};

// Replaces the player's score in the arena season that began at `StartTime`. The server rejects scores for any other
// season.
struct UpdateArenaScoreCommand {
    using Response = UpdateArenaScoreResponse;
    std::string UserId;
    int Score = 0;
    std::string StartTime;  // in the server's format
};

// Registers the handlers of all four commands. Called after the game's services have started.
void RegisterServerCommandHandlers();

// Executes a command through the game's command bus. Throws if the response is invalid or the command has no handler.
template <class C>
Task<typename C::Response> Execute(C command) {
    auto* bus = Game().GetService<ICommandBusService>();
    if (!bus) throw std::runtime_error("There is no command bus");
    co_return co_await bus->Execute(std::move(command));
}
