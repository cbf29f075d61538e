#pragma once
#include "engine/base/DateTime.h"
#include "services/account/UserInfo.h"

// What the server returns about an account and its cloud save. The responses of the server and the messages on the bus
// contain the same data.

struct SaveVersionInfo : AccountIds {
    std::string UserName, UserAvatar;
    int Ban = 0, SaveVersion = 0;
    std::string SaveMark;  // the revision ID of the cloud save
    FIELDS_AFTER(AccountIds, UserName, UserAvatar, Ban, SaveVersion, SaveMark)

    bool IsPlayerBanned() const { return Ban == 1; }
};

struct CloudSaveInfo : AccountIds {
    std::string Name, Avatar;
    int Ban = 0, SaveVersion = 0;
    std::string SaveMark;  // the revision ID of the cloud save
    DateTime UpdatedAt;
    FIELDS_AFTER(AccountIds, Name, Avatar, Ban, SaveVersion, SaveMark, UpdatedAt)

    bool IsPlayerBanned() const { return Ban == 1; }
};

struct CloudSaveContent : CloudSaveInfo {
    std::string Metadata, AppVersion;  // `Metadata` is the cloud save itself
    DateTime CreatedAt;
    FIELDS_AFTER(CloudSaveInfo, Metadata, AppVersion, CreatedAt)
};
