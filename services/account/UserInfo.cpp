#include "services/account/UserInfo.h"

const std::string& AccountIds::GetId(AuthProvider provider) const {
    if (provider == AuthProvider::Google) return GoogleId;
    if (provider == AuthProvider::Apple) return AppleId;
    if (provider == AuthProvider::Facebook) return FacebookId;
    return Id;
}

UserInfo UserInfo::Create(const AccountIds& ids, const std::string& name, const std::string& photo) {
    UserInfo user{ids.Id, name, photo};
    user.AddOrUpdateProvider({ToProviderID(AuthProvider::Device), ids.Id});
    user.SetProviders(ids);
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

void UserInfo::SetProviders(const AccountIds& ids) {
    for (AuthProvider provider : {AuthProvider::Google, AuthProvider::Apple, AuthProvider::Facebook}) {
        if (ids.GetId(provider).empty()) RemoveProvider(ToProviderID(provider));
        else AddOrUpdateProvider({ToProviderID(provider), ids.GetId(provider)});
    }
}

bool UserInfo::HasLinked(AuthProvider provider) const {
    return std::ranges::any_of(Providers,
                               [&](auto& entry) { return ToAuthenticationProvider(entry.ProviderId) == provider; });
}

bool UserInfo::IsLinked() const {
    return std::ranges::any_of(
        Providers, [](auto& entry) { return ToAuthenticationProvider(entry.ProviderId) != AuthProvider::Device; });
}
