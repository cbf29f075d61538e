#pragma once
#include "engine/base/DateTime.h"
#include "framework/CommandBus.h"
#include "services/account/ArenaCalls.h"
#include "services/account/UserInfo.h"

// What screens want done on the server. The three about the cloud copy also bring the signed-in account up to date.

struct ReadSaveVersionResponse : WebResponse, AccountIds {
    std::string UserName, UserAvatar;
    int Ban = 0, SaveVersion = 0;
    std::string SaveMark;
    FIELDS_AFTER(AccountIds, UserName, UserAvatar, Ban, SaveVersion, SaveMark)
};
// Which copy is stored: its version is 0 if there is none.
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
// Stores a copy in the place of the one with that mark, or of none. Any other stays, and the answer is a conflict.
struct UpdateUserMetadataCommand {
    using Response = UpdateUserMetadataResponse;
    std::string UserId, Metadata, Replaces;
};

struct ReadUserMetadataResponse : UpdateUserMetadataResponse {
    std::string Metadata, AppVersion;
    DateTime CreatedAt;
    FIELDS_AFTER(UpdateUserMetadataResponse, Metadata, AppVersion, CreatedAt)
};
// Fetches the copy; it is empty if none was stored.
struct ReadUserMetadataCommand {
    using Response = ReadUserMetadataResponse;
    std::string UserId;
};

// Takes the place of the player's score in the season that began then. Any other refuses it.
struct UpdateArenaScoreCommand {
    using Response = UpdateArenaScoreResponse;
    std::string UserId;
    int Score = 0;
    std::string StartTime;  // as the server writes it
};

// Puts the handlers of all four on the bus; Game does once its services have started.
void RegisterServerCommands();

// Has the game's bus carry it out. Throws at an answer that makes no sense, and where there is no handler.
template <class C>
Task<typename C::Response> Execute(C command) {
    auto* bus = Game().GetService<ICommandBusService>();
    if (!bus) throw std::runtime_error("There is no command bus");
    co_return co_await bus->Execute(std::move(command));
}
