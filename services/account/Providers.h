#pragma once
#include "engine/device/Task.h"
#include "server/AuthProvider.h"

// Who a provider says that the player is.
struct AuthResult {
    std::string UserId;  // empty: he has cancelled, or it failed
    std::string DisplayName, PhotoUrl;
    std::string IdToken;  // the proof of it, for the server alone
};

// One way of saying who the player is.
class IAuthenticationProvider {
public:
    virtual ~IAuthenticationProvider() = default;
    virtual Task<AuthResult> SignIn() = 0;
    virtual Task<> SignOut() = 0;
};

// The device, and stand-ins for Google and Facebook in which the player picks a test person. Nothing for any other.
std::unique_ptr<IAuthenticationProvider> MakeAuthenticationProvider(AuthProvider provider);
