#pragma once
#include "server/AuthProvider.h"

// One identity that is joined to an account. That of the device holds the account's own id.
struct ProviderInfo {
    std::string ProviderId, UserId;
    FIELDS(ProviderId, UserId)
    bool operator==(const ProviderInfo&) const = default;
};

// Who an account is at each provider, as the server tells it; empty where it is nobody.
struct AccountIds {
    std::string Id, GoogleId, AppleId, FacebookId;
    FIELDS(Id, GoogleId, AppleId, FacebookId)

    // For any other provider the account's own.
    const std::string& GetId(AuthProvider provider) const;
};

// The player's account. It holds no secret.
struct UserInfo {
    std::string UserId, DisplayName, PhotoUrl;
    bool Banned = false;
    std::vector<ProviderInfo> Providers;
    FIELDS(UserId, DisplayName, PhotoUrl, Banned, Providers)

    // With the device and every identity that it has.
    static UserInfo Create(const AccountIds& ids, const std::string& name, const std::string& photo);

    // An entry of the same provider keeps its place.
    void AddOrUpdateProvider(const ProviderInfo& provider);
    void RemoveProvider(const std::string& providerId);
    // Adds, replaces or removes Google, Apple and Facebook.
    void SetProviders(const AccountIds& ids);
    bool HasLinked(AuthProvider provider) const;
    // With anybody but the device: only then can he come back to the account from elsewhere.
    bool IsLinked() const;
};
