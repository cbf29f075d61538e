// Starts a server, creates gift codes, and backs up or restores the server's data. The built-in server is used unless
// the command line names another folder.
#include "app/ServerCommand.h"

#include <cstdio>
#include <filesystem>

#include "app/ServerProcess.h"
#include "content/Content.h"
#include "save/Tuning.h"
#include "server/Server.h"
#include "server/ServerDatabase.h"
#include "services/account/Gift.h"

namespace {
void LoadTables() {
    FileErrors errors = LoadContent("assets/tables");
    for (const FileError& error : LoadTuning(AbTestVariant::B)) errors.push_back(error);
    if (!errors.empty()) throw std::runtime_error(errors.front().ToText());
}

// Throws an exception if the code is too long for the game's text field, or if the reward is invalid. Without this
// check, players could redeem a code that grants nothing. The tables must be loaded.
void ThrowIfInvalid(const GiftCode& gift) {
    if (gift.Code.size() > GiftCode::MaxLength)
        throw std::runtime_error("the code is longer than the game's text field allows");
    Gift::Parse(gift.Value);
}
}  // namespace

void AddGiftCode(const ServerCommand& command) {
    LoadTables();
    ThrowIfInvalid(command.Gift);
    const std::string& serverFolder = command.Settings.Folder;
    // A folder from the command line must already contain a database. Without this check, a typing error in the path
    // would create a new server. The built-in server needs no database yet, because OpenServerDatabase() creates one.
    const bool hasDatabase = std::filesystem::exists(GetDatabasePath(serverFolder));
    const bool isWrongFolder = command.HasFolderArgument && !hasDatabase;
    if (isWrongFolder) throw std::runtime_error("there is no server data in " + serverFolder);
    const auto database = OpenServerDatabase(serverFolder);
    const bool isNewCode = GiftCodes(*database, command.Settings).AddCode(command.Gift);
    if (!isNewCode) throw std::runtime_error("this code already exists");
    std::printf("The code was added to the server in %s. Players enter it under Settings, Gift code.\n",
                serverFolder.c_str());
}

void CreateBackup(const ServerCommand& command) {
    const std::string& serverFolder = command.Settings.Folder;
    BackUpServerDatabase(serverFolder, command.BackupFile);
    std::printf("The data of the server in %s was saved in %s.\n", serverFolder.c_str(), command.BackupFile.c_str());
}

void RestoreBackup(const ServerCommand& command) {
    const std::string& serverFolder = command.Settings.Folder;
    RestoreServerDatabase(serverFolder, command.BackupFile);
    std::printf("The data of the server in %s was restored from %s.\n", serverFolder.c_str(),
                command.BackupFile.c_str());
}

void RunServer(const ServerCommand& command) { RunServerUntilStopped(command.Settings); }
