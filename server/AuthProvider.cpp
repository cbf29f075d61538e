/*
 * Translates between sign-in providers and their configured domains, checks the hosts of profile
 * pictures, and signs the tokens of test users.
 */
#include "server/AuthProvider.h"

#include "framework/Settings.h"
#include "server/Keys.h"

std::string ToProviderID(AuthProvider provider) { return GetSetting("Provider" + GetEnumName(provider), "device"); }

AuthProvider ToAuthenticationProvider(const std::string& providerId) {
    for (AuthProvider provider : GetEnumValues<AuthProvider>())
        if (ToProviderID(provider) == providerId) return provider;
    return AuthProvider::Device;
}

bool IsProfilePictureUrl(const std::string& url) {
    // The slash ends the host name. Without it, "pics.example.evil.net" would pass for the host
    // "pics.example".
    for (const std::string& host : Split(GetSetting("PortraitHosts"), ','))
        if (url.starts_with("https://" + host + "/")) return true;
    return false;
}

std::string MakeTestUserToken(AuthProvider provider, const std::string& userId) {
    return "test." + Keys::SignText(ToProviderID(provider) + " " + userId, GetSetting("TestPersonKey"));
}
