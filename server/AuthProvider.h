#pragma once
#include "engine/base/Fields.h"

// Sign-in providers. The game and the server must use the same names for them.
ENUM(AuthProvider, Device, Facebook, Google, Twitter, Microsoft, Apple)

// Returns "device" or the provider's domain from the settings, such as "google.com".
std::string ToProviderID(AuthProvider provider);
// Returns the provider with this domain, or Device if the domain is unknown.
AuthProvider ToAuthenticationProvider(const std::string& providerId);
// Whether the URL belongs to a host on which providers store profile pictures.
bool IsProfilePictureUrl(const std::string& url);

// Creates the token of a test user, which replaces a real sign-in with Google or Facebook. Anybody can create such a
// token, so servers accept it only with the option --test-persons.
std::string MakeTestUserToken(AuthProvider provider, const std::string& userId);
