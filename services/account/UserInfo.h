#pragma once
#include "server/AuthProvider.h"

// An identity that is linked to an account. For the device's own provider, `UserId` is the account's ID.
struct ProviderInfo {
    std::string ProviderId, UserId;
    FIELDS(ProviderId, UserId)
    bool operator==(const ProviderInfo&) const = default;
};

// The account's IDs at all sign-in providers, as returned by the server. An ID is empty if the provider is not linked.
struct AccountIds {
    std::string Id, GoogleId, AppleId, FacebookId;
    FIELDS(Id, GoogleId, AppleId, FacebookId)

    // Returns the account's ID at this provider. Returns the account's own ID for providers other than Google, Apple
    // and Facebook.
    const std::string& GetId(AuthProvider provider) const;
};

// The player's account, without any secrets.
struct UserInfo {
    std::string UserId, DisplayName, PhotoUrl;
    bool Banned = false;
    std::vector<ProviderInfo> Providers;
    FIELDS(UserId, DisplayName, PhotoUrl, Banned, Providers)

    // Returns a UserInfo whose `Providers` contain the device and all identities that are linked to the account.
    static UserInfo Create(const AccountIds& accountIds, const std::string& displayName, const std::string& photoUrl);

    // Adds an identity, or updates the existing one of the same provider.
    void AddOrUpdateProvider(const ProviderInfo& provider);
    void RemoveProvider(const std::string& providerId);
    // Adds, updates or removes the identities of Google, Apple and Facebook.
    void UpdateLinkedProviders(const AccountIds& accountIds);
    bool HasLinked(AuthProvider provider) const;
    // Whether the account is linked to a provider other than the device. Players can sign in only to linked accounts on
    // other devices.
    bool HasLinkedSignInProvider() const;
};
