#pragma once
#include "engine/base/Fields.h"

// Who vouches for a player. The game and its server must call them the same.
ENUM(AuthProvider, Device, Facebook, Google, Twitter, Microsoft, Apple)

// "device", or the provider's domain as the settings have it: "google.com".
std::string ToProviderID(AuthProvider provider);
// The other way round; any other text is the device.
AuthProvider ToAuthenticationProvider(const std::string& providerId);
// Whether an address lies with one of those hosts where they keep players' portraits.
bool IsPortraitUrl(const std::string& url);

// What the stand-ins for Google and Facebook hand out in the place of a real proof of who somebody is. Every copy of
// the game can make it, so a server takes it only if it was told to.
std::string MakeTestUserToken(AuthProvider provider, const std::string& userId);
