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

    // Signs a device in and returns its account. A new device gets a new account. After the player has signed out of an
    // account, the device gets its previous account back. Exception: an account with a linked identity is protected, so
    // the device gets a new account instead.
    Value SignIn(const ApiCall& call);
    // Links a verified identity to the caller's account. The device moves to another account in two cases:
    // - The identity already belongs to another account. The device moves to this account.
    // - The caller's account already has another identity of the same provider. The device moves to a new account, so
    //   that the old account stays with the player who owns the other identity.
    Value LinkIdentity(const ApiCall& call);
    Value UnlinkIdentity(const ApiCall& call);
    // Changes only the fields that the request contains. If the account already has a cloud save, a request can replace
    // this cloud save only if the request contains its revision ID.
    Value UpdateAccount(const ApiCall& call);
    // Returns the account with its cloud save.
    Value ReadAccount(const ApiCall& call);
    Value ReadCloudSaveVersion(const ApiCall& call);
    // Deletes the account with its devices, cloud save and scores. Keeps the records of redeemed gift codes and of the
    // devices of banned players.
    Value DeleteAccount(const ApiCall& call);

private:
    // Returns the device's current account, or an empty string if it has none.
    std::string FindAccountOfDevice(const std::string& deviceId);
    // Returns the account that the device gets when it signs in. Creates an account if necessary.
    std::string GetAccountAfterSignIn(const ApiCall& call, const std::string& deviceId);
    // Returns the account that the device gets after it has signed out of `currentAccountId`.
    std::string GetAccountAfterSignOut(const ApiCall& call, const std::string& deviceId,
                                       const std::string& currentAccountId);
    // Stores which account the device had before it joined another account.
    void StorePreviousAccount(const std::string& deviceId, const std::string& accountId);
    // Returns the account that StorePreviousAccount() has stored, and deletes this information. Returns an empty string
    // if there is none.
    std::string ReadAndDeletePreviousAccount(const std::string& deviceId);
    // An identity that the caller wants to link.
    struct Identity;
    // Throws ApiError if the caller has not proved that the identity belongs to them.
    void VerifyIdentity(const ApiCall& call, const Identity& identity);
    // Returns the account that the identity is linked to, or an empty string if there is none.
    std::string FindAccountOfIdentity(const Identity& identity);
    // Links an identity that belongs to no account. Returns the account to which the identity now belongs.
    std::string LinkNewIdentityAndGetAccount(const ApiCall& call, const Identity& identity);
    // Returns the account to which a new identity should be linked. This is the caller's account, unless that account
    // is already linked to a different identity of the same provider. In that case, returns a new account.
    std::string GetAccountForNewIdentity(const ApiCall& call, const Identity& identity);
    // Whether players can sign in to the account from other devices.
    bool HasLinkedIdentity(const std::string& accountId);
    // Creates an account. The new account is banned if the device's previous account was banned, even if the previous
    // account no longer exists.
    std::string CreateAccount(const ApiCall& call, const std::string& deviceId,
                              const std::string& previousAccountId = "");
    struct StoredCloudSave {
        std::string RevisionId;  // empty if the account has no cloud save
        int64_t Size;            // bytes
    };
    StoredCloudSave ReadStoredCloudSave(const std::string& accountId);
    // Stores the cloud save that the request contains. Throws ApiError if the account already has a cloud save and the
    // request does not contain its revision ID. The request could otherwise overwrite newer progress from another
    // device.
    void StoreCloudSave(const ApiCall& call);
    void WriteCloudSave(const ApiCall& call, const std::string& cloudSave);
    // Counts `bytes` toward the disk quota of the caller's address. Throws ApiError if this would exceed the quota.
    void ReserveDiskSpace(const ApiCall& call, int64_t bytes);
    // Moves the device to an account. Returns the token with which the device can use this account.
    std::string AssignDeviceAndCreateToken(const std::string& deviceId, const std::string& accountId);
    // Deletes the scores of an account without devices, so that its player does not appear twice on the leaderboard.
    void DeleteScoresOfUnusedAccount(const std::string& accountId);
    // Returns the ID and the identities of an account, and the values of `additionalColumns`. The player's name is
    // available as "Name" and as "UserName", and the avatar as "Avatar" and as "UserAvatar", because responses use both
    // names.
    Value ReadAccountWithIdentities(const std::string& accountId,
                                    std::initializer_list<const char*> additionalColumns = {});

    Database& database;
    const ServerSettings& settings;
    RateLimiter diskQuota;  // limits the number of bytes that each address can write
};
