// The ways to sign in. The providers for Google and Facebook are stand-ins: they let the player choose a test user, and
// otherwise behave like the real services. They write to the journal what they would tell these services, so that
// developers and test scripts can check it.
#include "services/account/Providers.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "framework/Settings.h"
#include "services/account/Secrets.h"
#include "services/account/TestUsers.h"
#include "services/analytics/Journal.h"

namespace {
// Logs who has signed in, or that the player has cancelled the sign-in. The prefix of each line is the provider's
// class.
void LogResult(const std::string& provider, const AuthResult& result) {
    const std::string prefix = "[" + provider + "] ";
    if (!result.HasSucceeded()) {
        // All versions of the game use these words if a sign-in fails, so that a search in the logs finds every case.
        Log(prefix + "Got Unexpected Exception?!? The sign-in was cancelled");
        return;
    }
    Log(prefix + "UserId: " + result.UserId);
    const bool hasProfile = !result.DisplayName.empty();
    if (!hasProfile) return;
    Log(prefix + "DisplayName: " + result.DisplayName);
    Log(prefix + "PhotoUrl: " + result.PhotoUrl);
}

class DeviceAuthenticationProvider : public IAuthenticationProvider {
public:
    Task<AuthResult> SignIn() override { co_return AuthResult{Secrets::GetDeviceId()}; }
    Task<> SignOut() override { co_return; }
};

class GoogleAuthenticationProvider : public IAuthenticationProvider {
public:
    explicit GoogleAuthenticationProvider(const std::string& webClientId) {
        Journal::Write("Google", "configure",
                       {{"webClientId", webClientId}, {"useGameSignIn", false}, {"requestIdToken", true}});
    }

    Task<AuthResult> SignIn() override {
        Journal::Write("Google", "sign in");
        const AuthResult testUser = co_await PromptForTestUser(AuthProvider::Google);
        LogResult("GoogleAuthenticationProvider", testUser);
        co_return testUser;
    }

    Task<> SignOut() override {
        Journal::Write("Google", "sign out");
        co_return;
    }
};

class FacebookAuthenticationProvider : public IAuthenticationProvider {
public:
    FacebookAuthenticationProvider() { Journal::Write("Facebook", "activate app"); }

    // Like the real service, covers the game until the player has finished the sign-in, and returns no name and
    // picture.
    Task<AuthResult> SignIn() override {
        Journal::Write("Facebook", "log in", {{"permissions", "public_profile,email"}});
        const ScopedHold pause = Time::Pause();
        const AuthResult testUser = co_await PromptForTestUser(AuthProvider::Facebook);
        const AuthResult userWithoutProfile{.UserId = testUser.UserId, .IdToken = testUser.IdToken};
        LogResult("FacebookAuthenticationProvider", userWithoutProfile);
        co_return userWithoutProfile;
    }

    Task<> SignOut() override {
        Journal::Write("Facebook", "log out");
        co_return;
    }
};
}  // namespace

std::unique_ptr<IAuthenticationProvider> CreateAuthenticationProvider(AuthProvider provider) {
    switch (provider) {
        case AuthProvider::Device:
            return std::make_unique<DeviceAuthenticationProvider>();
        case AuthProvider::Google:
            return std::make_unique<GoogleAuthenticationProvider>(GetSetting("GoogleWebClientId"));
        case AuthProvider::Facebook:
            return std::make_unique<FacebookAuthenticationProvider>();
        case AuthProvider::Twitter:
        case AuthProvider::Microsoft:
        case AuthProvider::Apple:
            break;  // not supported on this device
    }
    return nullptr;
}
