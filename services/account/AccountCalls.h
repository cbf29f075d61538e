/*
 * Each request struct pairs the fixed description of a server call with the type of its response,
 * and CallServer() takes the request and returns that response. Signing in comes first, because it
 * provides the token that the calls with an account in their path need.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "services/account/ServerCall.h"
#include "services/account/UserInfo.h"

// Server calls about the account itself. Used only by IAuthenticatorService.

struct SignInResponse : WebResponse, AccountIds {
    // An empty `Id` means that the server has no account for this device, so the caller then
    // stores no token.
    static constexpr bool MayBeEmpty = true;
    std::string Name, Avatar, Token;
    int Ban = 0;
    FIELDS_AFTER(AccountIds, Name, Avatar, Ban, Token)

    UserInfo GetUserInfo() const { return UserInfo::Create(*this, Name, Avatar); }
};
struct SignInRequest {
    static constexpr ServerCall Call{.Name = "SignInRequest",
                                     .Method = WebRequestMethod::Post,
                                     .Path = "/users",
                                     .Timeout = 10,  // seconds; short, because all other calls wait for this one
                                     .HidesIdInLog = true};
    using Response = SignInResponse;
    std::string Id, AppVersion;  // `Id` is the ID of the device
    // Stays true in later attempts until a sign-in succeeds, so a failed request does not lose the
    // sign-out.
    bool SignedOut = false;      // whether the player has signed out of the account that the device was linked to
    FIELDS(Id, AppVersion, SignedOut)
};

// If account 7 is signed in and `Id` is 9, the device switches to account 9. An empty `Token`
// leaves the stored token in place.
struct LinkProviderResponse : WebResponse, AccountIds {
    static constexpr bool MayBeEmpty = true;
    std::string UserName, UserAvatar, Token;
    FIELDS_AFTER(AccountIds, UserName, UserAvatar, Token)

    UserInfo GetUserInfo() const { return UserInfo::Create(*this, UserName, UserAvatar); }
};
struct LinkProviderRequest {
    static constexpr ServerCall Call{"LinkProviderRequest", WebRequestMethod::Post, "/users/{id}/link"};
    using Response = LinkProviderResponse;
    std::string ProviderId, UserId, UserName, UserAvatar, IdToken;
    FIELDS(ProviderId, UserId, UserName, UserAvatar, IdToken)
};

struct UnlinkProviderResponse : WebResponse, AccountIds {
    static constexpr bool MayBeEmpty = true;
};
struct UnlinkProviderRequest {
    static constexpr ServerCall Call{"UnlinkProviderRequest", WebRequestMethod::Post, "/users/{id}/unlink"};
    using Response = UnlinkProviderResponse;
    std::string ProviderId;
    FIELDS(ProviderId)
};

// The caller stores this name and avatar instead of those it sent.
struct UpdateProfileResponse : WebResponse {
    std::string Name, Avatar;
    int Ban = 0, SaveVersion = 0;
    DateTime UpdatedAt;
    FIELDS(Name, Avatar, Ban, SaveVersion, UpdatedAt)
};
struct UpdateProfileRequest {
    static constexpr ServerCall Call{"UpdateProfileRequest", WebRequestMethod::Put, "/users/{id}"};
    using Response = UpdateProfileResponse;
    std::string Name, Avatar;
    FIELDS(Name, Avatar)
};

struct DeleteAccountResponse : WebResponse {};
struct DeleteAccountRequest {
    // Getting a token can switch the device to another account before the call is sent. Without
    // `FailsForOtherAccounts`, a deletion requested for account 7 would then delete account 9.
    static constexpr ServerCall Call{.Name = "DeleteAccountRequest",
                                     .Method = WebRequestMethod::Delete,
                                     .Path = "/users/{id}",
                                     .FailsForOtherAccounts = true};
    using Response = DeleteAccountResponse;
};
