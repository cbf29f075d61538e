#pragma once
#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/RateLimiter.h"
#include "server/ServerSettings.h"

// Player accounts and their cloud saves. Each device belongs to one account and has one token for it.
class Accounts {
public:
    // bytes; a usual save has 21 KB, and one with 20,000 pieces of gear nearly reaches the limit
    static constexpr size_t MaxCloudSaveSize = 4 << 20;
    static constexpr size_t MaxNameLength = 32;  // longer names are cut off

    Accounts(Database& database, const ServerSettings& settings);

    // Returns the device with this token. Throws ApiError if the token does not belong to the account.
    std::string GetDevice(const std::string& account, const std::string& token);
    bool IsBanned(const std::string& account);

    // Finds or creates the account of a device. After a sign-out, the device returns to the account that it had before
    // it joined another one. If that account can also be reached from other devices, the device gets a new account.
    Value SignIn(const ApiCall& call);
    // Links a verified identity to the account. If the identity belongs to another account, the device moves to that
    // one. If the account already has another identity of the provider, the device moves to a new account. So players
    // never lose access to an account.
    Value Link(const ApiCall& call);
    Value Unlink(const ApiCall& call);
    // Changes only the fields that the request contains. A new cloud save must name the revision that it replaces;
    // otherwise the request is rejected. It gets the revision ID of the request, or a random one.
    Value Update(const ApiCall& call);
    // Returns the account with its cloud save.
    Value ReadAccount(const ApiCall& call);
    Value ReadVersion(const ApiCall& call);
    // Deletes the account with its devices, cloud save and scores. Redeemed gift codes stay recorded, and so do the
    // devices of banned players.
    Value Delete(const ApiCall& call);

private:
    // Returns and forgets the account that the device had before it joined another one. Returns nullopt if there is
    // none.
    std::optional<std::string> FindPreviousAccount(const std::string& device);
    // Whether players can sign in to the account from other devices.
    bool IsLinked(const std::string& account);
    // Creates an account. It is banned if the device's previous account was banned, even if that account no longer
    // exists.
    std::string Create(const ApiCall& call, const std::string& device, const std::string& previousAccount);
    void StoreCloudSave(const ApiCall& call);
    // Throws ApiError if the address has used up its disk quota.
    void ReserveDiskSpace(const ApiCall& call, int64_t bytes);
    // Assigns the device to the account and returns a new token. Deletes the scores of its previous account if that has
    // no device left, so that players do not appear twice on the leaderboard.
    std::string AssignDevice(const std::string& device, const std::string& account);
    // Returns the ID, the identities and the given columns of an account. "UserName" and "UserAvatar" are aliases of
    // "Name" and "Avatar".
    Value ReadColumns(const std::string& account, std::initializer_list<const char*> columns);

    Database& database;
    const ServerSettings& settings;
    RateLimiter diskQuota;  // bytes written per address
};
