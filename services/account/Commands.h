#pragma once
#include "framework/CommandBus.h"
#include "services/account/ArenaCalls.h"
#include "services/account/CloudSaveCalls.h"

// Commands that screens can send to the server. The three commands about the cloud save also update the signed-in
// account. Their names call the cloud save the metadata of the user.

// Returns the version of the account's cloud save, and its revision ID as `SaveMark`. The version is 0 if there is no
// cloud save.
struct ReadSaveVersionCommand {
    using Response = ReadSaveVersionResponse;
    std::string UserId;
};

// Uploads a cloud save. The server accepts it only if the account's current cloud save has the ID `ReplacedRevisionId`,
// or if this ID is empty and the account has no cloud save yet. Otherwise, the response is HttpStatus::Conflict.
struct UpdateUserMetadataCommand {
    using Response = UpdateUserMetadataResponse;
    std::string UserId, Metadata, ReplacedRevisionId;
};

// Downloads the cloud save. The member `Metadata` of the response contains it, and is empty if there is no cloud save.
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

// Registers a handler for each command in this file. Called after the game's services have started.
void RegisterServerCommandHandlers();

// Executes a command through the game's command bus. Throws if the response is invalid or the command has no handler.
template <class C>
Task<typename C::Response> Execute(C command) {
    auto* bus = Game().GetService<ICommandBusService>();
    if (!bus) throw std::runtime_error("There is no command bus");
    co_return co_await bus->Execute(std::move(command));
}
