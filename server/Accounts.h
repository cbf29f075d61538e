#pragma once
#include "engine/device/Database.h"
#include "server/ApiCall.h"
#include "server/RateLimiter.h"
#include "server/ServerSettings.h"

// Player accounts and their cloud saves. Each device belongs to one account and has one token for this account.
class Accounts {
public:
    // Bytes. A typical cloud save has 21 KB. A cloud save with 20,000 pieces of equipment nearly reaches the limit.
    static constexpr size_t MaxCloudSaveSize = 4 << 20;
    static constexpr size_t MaxNameLength = 32;  // longer names are truncated

    Accounts(Database& database, const ServerSettings& settings);

    // Returns the device with this token. Throws ApiError if the token does not belong to the account.
    std::string GetDeviceByToken(const std::string& accountId, const std::string& token);
    bool IsBanned(const std::string& accountId);

    // Signs a device in. Finds or creates its account. After a sign-out, the device returns to the account that it had
    // before it joined another account. If that account is linked to an identity, the device gets a new account
    // instead.
    Value SignIn(const ApiCall& call);
    // Links a verified identity to the account. If the identity belongs to another account, the device moves to that
    // account. If the account already has another identity of the same provider, the device moves to a new account. So
    // players never lose access to an account.
    Value LinkIdentity(const ApiCall& call);
    Value UnlinkIdentity(const ApiCall& call);
    // Changes only the fields that the request contains. If the account already has a cloud save, a request can replace
    // it only if the request contains its revision ID.
    Value UpdateAccount(const ApiCall& call);
    // Returns the account with its cloud save.
    Value ReadAccount(const ApiCall& call);
    Value ReadCloudSaveVersion(const ApiCall& call);
    // Deletes the account with its devices, cloud save and scores. Keeps the records of redeemed gift codes and of the
    // devices of banned players.
    Value DeleteAccount(const ApiCall& call);

private:
    // Returns the device's current account, or an empty text if it has none.
    std::string FindAccountOfDevice(const std::string& deviceId);
    // Returns the account that the device gets after it has signed out of `currentAccountId`.
    std::string GetAccountAfterSignOut(const ApiCall& call, const std::string& deviceId,
                                       const std::string& currentAccountId);
    // Returns the account that the device had before it joined another account, and deletes this information. Returns
    // an empty text if there is none.
    std::string PopPreviousAccount(const std::string& deviceId);
    // Whether players can sign in to the account from other devices.
    bool HasLinkedIdentity(const std::string& accountId);
    // Creates an account. It is banned if the device's previous account was banned, even if that account no longer
    // exists.
    std::string CreateAccount(const ApiCall& call, const std::string& deviceId,
                              const std::string& previousAccountId = "");
    void StoreCloudSave(const ApiCall& call);
    // Counts `bytes` toward the disk quota of the caller's address. Throws ApiError if this would exceed the quota.
    void ReserveDiskSpace(const ApiCall& call, int64_t bytes);
    // Assigns the device to the account and returns a new token. If the device's previous account has no other device,
    // deletes its scores, so that players do not appear twice on the leaderboard.
    std::string AssignDeviceToAccount(const std::string& deviceId, const std::string& accountId);
    // Returns the ID, the identities and the given columns of an account. "UserName" and "UserAvatar" are aliases of
    // "Name" and "Avatar".
    Value ReadAccountColumns(const std::string& accountId, std::initializer_list<const char*> columnNames = {});

    Database& database;
    const ServerSettings& settings;
    RateLimiter diskQuota;  // limits the number of bytes that each address can write
};
