#pragma once
#include "server/GiftCodes.h"

// A command for people who run a server, with its options.
struct ServerCommand {
    void (*Run)(const ServerCommand&);
    ServerSettings Settings;
    GiftCode Gift;
    std::string BackupFile;
    bool HasFolderArgument = false;  // whether the arguments specify the server's folder
};

// The values of ServerCommand::Run. They throw an exception on failure.
void RunServer(const ServerCommand& command);
void AddGiftCode(const ServerCommand& command);
void CreateBackup(const ServerCommand& command);
void RestoreBackup(const ServerCommand& command);
