#pragma once
#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/RateLimiter.h"
#include "server/ServerSettings.h"

// The players' accounts and their cloud copies. Each device belongs to one account and holds one token for it.
class Accounts {
public:
    // An ordinary one has 21 KB, and one with 20,000 pieces of gear all of it.
    static constexpr size_t MaxCloudSaveSize = 4 << 20;
    static constexpr size_t MaxNameLength = 32;  // what is beyond is cut off

    Accounts(Database& database, const ServerSettings& settings);

    // The device that holds this token for this account; anybody else is refused.
    std::string GetDevice(const std::string& account, const std::string& token);
    bool IsBanned(const std::string& account);

    // Finds the account of a device, or makes one. A device whose player has signed out returns to the one that it had
    // before it joined another, unless that can be reached from elsewhere too: then it gets a new one.
    Value SignIn(const ApiCall& call);
    // Joins a proven identity to the account. If another account has that identity, the device moves there; if this
    // account has another one of that provider, the device moves to a new account. Nobody loses his way in.
    Value Link(const ApiCall& call);
    Value Unlink(const ApiCall& call);
    // Changes what the body names and nothing else. Each stored copy raises the version by one and gets the mark
    // that came with it, or else a new one. It takes the place only of the one whose mark the body names: any other
    // stays, and the call is refused.
    Value Update(const ApiCall& call);
    // All of the account, with its copy.
    Value ReadAccount(const ApiCall& call);
    Value ReadVersion(const ApiCall& call);
    // With its devices, copy and scores. Which gift codes he has used stays noted, and of whoever was banned the hashes
    // of his devices.
    Value Delete(const ApiCall& call);

private:
    // The account that the device had before it joined another, which is forgotten; nothing if it never did.
    std::optional<std::string> FindPreviousAccount(const std::string& device);
    // Whether anybody can sign in to it from another device.
    bool IsLinked(const std::string& account);
    // Whoever was banned on that device stays so, even if he has deleted the account that it had before.
    std::string Create(const ApiCall& call, const std::string& device, const std::string& previousAccount);
    void StoreCloudSave(const ApiCall& call);
    // Refuses an address that would fill the disk.
    void ReserveDiskSpace(const ApiCall& call, int64_t bytes);
    // Lets the device belong to the account, and returns its new token. An account that has no device any more loses
    // its scores, as nobody stands on the leaderboard twice: the game posts them anew wherever its player is.
    std::string AssignDevice(const std::string& device, const std::string& account);
    // The account's id and identities, and these columns; "UserName" and "UserAvatar" are other names of two.
    Value ReadColumns(const std::string& account, std::initializer_list<const char*> columns);

    Database& database;
    const ServerSettings& settings;
    RateLimiter diskQuota;  // bytes on the disk, by address
};
