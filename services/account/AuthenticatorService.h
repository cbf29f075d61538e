#pragma once
#include "framework/Architecture.h"
#include "framework/Signal.h"
#include "services/account/Providers.h"
#include "services/account/UserInfo.h"

// The player's account, kept on the device from one run to the next. No operation tells the player anything, and
// what has failed has changed nothing. Only SignOut throws, where a provider does.
class IAuthenticatorService : public IService {
public:
    std::optional<UserInfo> User;  // nothing while he is signed out

    Signal<const UserInfo&> OnSignInSucceeded;
    Signal<> OnSignInFailed, OnSignedOut, OnAccountDeleted;
    Signal<AuthProvider> OnProviderLinked, OnProviderUnlinked;

    bool IsSignedIn() const { return User.has_value(); }

    // Asks the server for the account of this device, unless he is signed in.
    virtual Task<> SignIn() = 0;
    // The same, but leaves out the identities that the account has.
    virtual Task<> SignInDeviceOnly() = 0;
    // Sees to it that the device holds a token, and another one than the server has refused, by signing it in if need
    // be; the account that the server names then is the true one. False: the server has not answered.
    virtual Task<bool> FetchToken(std::string rejectedToken) = 0;
    virtual Task<> SignOut() = 0;
    // On the server too, with its cloud copy.
    virtual Task<> DeleteAccount() = 0;

    // Whether he can sign in with that provider here.
    virtual bool Supports(AuthProvider provider) const = 0;
    // Asks the provider who he is, and joins that identity to the account. Where it belongs to another account already,
    // that one becomes his. Returns the account as the server told it; its id is empty if nothing was linked.
    virtual Task<UserInfo> LinkProvider(AuthProvider provider) = 0;
    virtual Task<> UnlinkProvider(AuthProvider provider) = 0;
    virtual Task<> UpdateProfile(std::string userName, std::string photoUrl) = 0;

    // Makes this the signed-in account and keeps it.
    virtual void SetSignedInUser(UserInfo user) = 0;
    // Takes the place of the one that the provider had.
    virtual void AddAuthenticationProvider(AuthProvider provider, std::unique_ptr<IAuthenticationProvider> with) = 0;
};
