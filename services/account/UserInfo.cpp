/*
 * Maintains the list of identities that are linked to an account. The list holds at most one entry
 * for each provider as long as entries are added through AddOrUpdateProvider(). Create() adds the
 * device's entry and then lets UpdateLinkedProviders() fill in the others from the server's IDs.
 */
#include "services/account/UserInfo.h"

// Returns a reference into this object, so the result must not outlive it.
const std::string& AccountIds::GetId(AuthProvider provider) const {
    if (provider == AuthProvider::Google) return GoogleId;
    if (provider == AuthProvider::Apple) return AppleId;
    if (provider == AuthProvider::Facebook) return FacebookId;
    return Id;
}

UserInfo UserInfo::Create(const AccountIds& accountIds, const std::string& displayName, const std::string& photoUrl) {
    UserInfo user{accountIds.Id, displayName, photoUrl};
    user.AddOrUpdateProvider({ToProviderID(AuthProvider::Device), accountIds.Id});
    user.UpdateLinkedProviders(accountIds);
    return user;
}

void UserInfo::AddOrUpdateProvider(const ProviderInfo& provider) {
    auto existing = std::ranges::find(Providers, provider.ProviderId, &ProviderInfo::ProviderId);
    if (existing == Providers.end()) Providers.push_back(provider);
    else existing->UserId = provider.UserId;
}

void UserInfo::RemoveProvider(const std::string& providerId) {
    std::erase_if(Providers, [&](auto& provider) { return provider.ProviderId == providerId; });
}

// Repeating this with the same IDs changes nothing, and the device's entry is never touched. For
// example, with GoogleId "g1" and an empty AppleId, Google's entry is added or set to "g1", and an
// existing Apple entry is removed.
void UserInfo::UpdateLinkedProviders(const AccountIds& accountIds) {
    for (AuthProvider provider : {AuthProvider::Google, AuthProvider::Apple, AuthProvider::Facebook}) {
        if (accountIds.GetId(provider).empty()) RemoveProvider(ToProviderID(provider));
        else AddOrUpdateProvider({ToProviderID(provider), accountIds.GetId(provider)});
    }
}

bool UserInfo::HasLinked(AuthProvider provider) const {
    // The list stores providers as text, so each entry is converted back before the comparison.
    auto isWanted = [&](const ProviderInfo& linked) { return ToAuthenticationProvider(linked.ProviderId) == provider; };
    return std::ranges::any_of(Providers, isWanted);
}

// The device's entry from Create() does not count, so a new guest account gives false.
bool UserInfo::HasLinkedSignInProvider() const {
    auto isOtherThanDevice = [](const ProviderInfo& linked) {
        return ToAuthenticationProvider(linked.ProviderId) != AuthProvider::Device;
    };
    return std::ranges::any_of(Providers, isOtherThanDevice);
}
