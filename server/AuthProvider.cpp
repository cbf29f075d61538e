#include "server/AuthProvider.h"

#include "framework/Settings.h"
#include "server/Keys.h"

std::string ToProviderID(AuthProvider provider) { return Setting("Provider" + NameOf(provider), "device"); }

AuthProvider ToAuthenticationProvider(const std::string& providerId) {
    for (AuthProvider provider : AllOf<AuthProvider>())
        if (ToProviderID(provider) == providerId) return provider;
    return AuthProvider::Device;
}

bool KeepsPortraits(const std::string& address) {
    for (auto& host : Split(Setting("PortraitHosts"), ','))
        if (address.starts_with("https://" + host + "/")) return true;
    return false;
}

std::string TestPersonToken(AuthProvider provider, const std::string& userId) {
    return "test." + Keys::Sign(ToProviderID(provider) + " " + userId, Setting("TestPersonKey"));
}
