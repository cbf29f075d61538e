#pragma once
#include "engine/device/Task.h"
#include "server/AuthProvider.h"

// The identity that a sign-in provider returns.
struct AuthResult {
    std::string UserId;  // empty if the player cancelled or the sign-in failed
    std::string DisplayName, PhotoUrl;
    std::string IdToken;  // proves the identity to the server

    bool HasSucceeded() const { return !UserId.empty(); }
};

// Base class for services that sign the player in, such as Google.
class IAuthenticationProvider {
public:
    virtual ~IAuthenticationProvider() = default;
    virtual Task<AuthResult> SignIn() = 0;
    virtual Task<> SignOut() = 0;
};

// Creates the provider for this device, or a simulated Google or Facebook sign-in, where the player chooses a test
// user. Returns nullptr for other providers.
std::unique_ptr<IAuthenticationProvider> CreateAuthenticationProvider(AuthProvider provider);
