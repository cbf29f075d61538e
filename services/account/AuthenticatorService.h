#pragma once
#include "framework/Architecture.h"
#include "framework/Signal.h"
#include "services/account/Providers.h"
#include "services/account/UserInfo.h"

// The player's account, which is stored on the device. The functions show no messages to the player. Only SignOut() can
// throw.
class IAuthenticatorService : public IService {
public:
    std::optional<UserInfo> User;  // nullopt while the player is signed out

    Signal<const UserInfo&> OnSignInSucceeded;
    Signal<> OnSignInFailed, OnSignedOut, OnAccountDeleted;
    Signal<AuthProvider> OnProviderLinked, OnProviderUnlinked;

    bool IsSignedIn() const { return User.has_value(); }

    // Signs in to the account of this device, unless the player is already signed in.
    virtual Task<> SignIn() = 0;
    // Signs in to the account of this device, but ignores the account's linked identities.
    virtual Task<> SignInDeviceOnly() = 0;
    // Ensures that the device has a token other than `rejectedToken`, and signs in again if necessary. The server may
    // then return a different account, which replaces the player's current account. Returns false if the sign-in fails.
    virtual Task<bool> FetchToken(std::string rejectedToken) = 0;
    virtual Task<> SignOut() = 0;
    // Deletes the account and its cloud save from the server.
    virtual Task<> DeleteAccount() = 0;

    // Whether the player can sign in with this provider on this device.
    virtual bool Supports(AuthProvider provider) const = 0;
    // Signs in with the provider, and links that identity to the account. If the identity belongs to another account,
    // switches to that account. Returns the account from the server's response. Its ID is empty if nothing was linked.
    virtual Task<UserInfo> LinkProvider(AuthProvider provider) = 0;
    virtual Task<> UnlinkProvider(AuthProvider provider) = 0;
    virtual Task<> UpdateProfile(std::string userName, std::string photoUrl) = 0;

    // Sets the signed-in account and stores it.
    virtual void SetSignedInUser(UserInfo user) = 0;
    // Adds a provider, or replaces its previous implementation.
    virtual void AddAuthenticationProvider(AuthProvider provider,
                                           std::unique_ptr<IAuthenticationProvider> implementation) = 0;
};
