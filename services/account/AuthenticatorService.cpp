#include "services/account/AuthenticatorService.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/Settings.h"
#include "save/DatasaveManager.h"
#include "save/player/General.h"
#include "services/account/Account.h"
#include "services/account/AccountCalls.h"
#include "services/account/CloudMarks.h"
#include "services/account/Messages.h"
#include "services/account/PendingUploads.h"
#include "services/account/Secrets.h"
#include "services/account/ServerMark.h"

namespace {
const std::string SaveUserInfoKey = "save_user_info";
const std::string SignedOutKey = "signed_out";  // until the server has heard of it

void Note(const std::string& line) { Log("[AuthenticatorService] " + line); }

class AuthenticatorService : public IAuthenticatorService {
public:
    int Priority() const override { return 1; }
    Task<> OnInit(Architecture& architecture) override {
        Secrets::Load();
        for (AuthProvider provider : {AuthProvider::Device, AuthProvider::Google, AuthProvider::Facebook})
            AddAuthenticationProvider(provider, MakeAuthenticationProvider(provider));
        std::string error;
        UserInfo stored;
        ReadValue(ParseJson(Preferences::GetText(SaveUserInfoKey), error), stored);
        if (!stored.UserId.empty()) User = stored;
        architecture.ApplicationPauseEvent.Subscribe([this](bool isPaused) {
            if (isPaused) SaveUserInfo();
        });
        TellTheBus();
        co_return;
    }

    Task<> SignIn() override {
        if (!IsSignedIn()) co_await FetchToken("");
    }

    Task<> SignInDeviceOnly() override {
        if (IsSignedIn()) co_return;
        auto account = co_await SignInDevice();
        if (!account) co_return;
        Hold together = Preferences::BeginTransaction();
        ServerMark::UpdateFromResponse(*account);
        SetSignedInUser(UserInfo::Create({account->Id}, account->Name, account->Avatar));
    }

    Task<bool> FetchToken(std::string rejectedToken) override {
        bool hasToken = !Secrets::GetToken().empty() && Secrets::GetToken() != rejectedToken;
        if (IsSignedIn() && hasToken) co_return true;
        // Each sign-in ends the token of the one before it, so calls that overlap share one.
        if (!renewal || renewal->IsDone()) renewal = RenewToken();
        Task<bool> shared = *renewal;
        co_return co_await shared;
    }

    Task<> SignOut() override {
        co_await SignOutProviders();
        Hold together = Preferences::BeginTransaction();
        Save::General.LeaveAccount();
        DatasaveManager::WriteNow();
        Leave();
        together.Release();
        OnSignedOut.Raise();
    }

    Task<> DeleteAccount() override {
        if (!IsSignedIn()) co_return;
        try {
            auto response = co_await CallServer(DeleteAccountRequest{});
            if (response.IsFailed()) co_return;
            Log("[DeleteAccountResponse] Account has deleted.");
            co_await SignOutProviders();
            Leave();  // nobody can come back to it: his progress and what he has paid for stay his as they are
            OnAccountDeleted.Raise();
        } catch (const std::exception& e) {
            Note(std::string("Delete account encountered an error: ") + e.what());
        }
    }

    bool Supports(AuthProvider provider) const override { return Find(provider); }

    Task<UserInfo> LinkProvider(AuthProvider provider) override {
        UserInfo linked;
        if (!IsSignedIn() || !Supports(provider)) co_return linked;
        try {
            co_await Link(provider, linked);
        } catch (const std::exception& e) {
            Note(Format("Link with {0} encountered an error: {1}", provider, e.what()));
        }
        co_return linked;
    }

    Task<> UnlinkProvider(AuthProvider provider) override {
        if (!IsSignedIn()) co_return;
        try {
            auto response = co_await CallServer(UnlinkProviderRequest{ToProviderID(provider)});
            if (response.IsFailed()) co_return;
            if (Find(provider)) co_await Find(provider)->SignOut();
            if (User) User->RemoveProvider(ToProviderID(provider));
            OnProviderUnlinked.Raise(provider);
            SaveUserInfo();
        } catch (const std::exception& e) {
            Note(Format("Unlink with {0} encountered an error: {1}", provider, e.what()));
        }
    }

    Task<> UpdateProfile(std::string userName, std::string photoUrl) override {
        if (!IsSignedIn()) co_return;
        try {
            auto response = co_await CallServer(UpdateProfileRequest{userName, photoUrl});
            if (!response.IsParsed() || !User) co_return;
            User->DisplayName = response.Name;
            User->PhotoUrl = response.Avatar;
            User->Banned = response.Ban == 1;
        } catch (const std::exception& e) {
            Note(std::string("Update profile encountered an error: ") + e.what());
        }
    }

    void SetSignedInUser(UserInfo user) override {
        Hold together = Preferences::BeginTransaction();
        bool isOther = !User || User->UserId != user.UserId;
        User = std::move(user);
        SaveUserInfo();
        if (User->IsLinked()) {
            PendingUploads::MarkAsPending();
            CloudMarks::HandleAccountChange(isOther);
            Account::HandleReturnToAccount();
        }
        DatasaveManager::WriteNow();
        together.Release();
        if (isOther) DispatchAccountMessage(SignedInMessage{*User});
    }

    void AddAuthenticationProvider(AuthProvider provider, std::unique_ptr<IAuthenticationProvider> with) override {
        auto found = std::ranges::find(providers, provider, &Registered::first);
        if (found == providers.end()) providers.emplace_back(provider, std::move(with));
        else found->second = std::move(with);
    }

private:
    using Registered = std::pair<AuthProvider, std::unique_ptr<IAuthenticationProvider>>;

    // Screens hear of it there.
    void TellTheBus() {
        OnSignedOut.Subscribe([] { DispatchAccountMessage(SignedOutMessage{}); });
        OnAccountDeleted.Subscribe([] { DispatchAccountMessage(DeletedAccountMessage{}); });
        OnProviderLinked.Subscribe(
            [](AuthProvider which) { DispatchAccountMessage(AuthProviderLinkedMessage{which}); });
        OnProviderUnlinked.Subscribe(
            [](AuthProvider which) { DispatchAccountMessage(AuthProviderUnlinkedMessage{which}); });
    }

    IAuthenticationProvider* Find(AuthProvider provider) const {
        auto found = std::ranges::find(providers, provider, &Registered::first);
        return found == providers.end() ? nullptr : found->second.get();
    }

    // The account of this device, whose token is kept; nothing if it cannot be had.
    Task<std::optional<SignInResponse>> SignInDevice() {
        if (!Find(AuthProvider::Device)) co_return {};
        try {
            std::string id = (co_await Find(AuthProvider::Device)->SignIn()).UserId;
            if (id.empty()) co_return {};
            for (char& letter : id) letter = char(std::tolower(letter));
            const int asked = departures;
            auto response =
                co_await CallServer(SignInRequest{id, GetSetting("Version"), Preferences::HasKey(SignedOutKey)});
            if (response.Id.empty() || departures != asked) co_return {};
            Log("[SignInResponse] User " + response.Id + " signed-in.");
            Secrets::SetToken(response.Token);
            Preferences::Delete(SignedOutKey);
            co_return response;
        } catch (const std::exception& e) {
            OnSignInFailed.Raise();
            Log(e.what());
        }
        co_return {};
    }

    Task<bool> RenewToken() {
        bool wasSignedIn = IsSignedIn();
        auto account = co_await SignInDevice();
        if (!account || IsSignedIn() != wasSignedIn) co_return false;
        const bool hasForgotten = ServerMark::UpdateFromResponse(*account);
        if (wasSignedIn && hasForgotten && account->Id != User->UserId) {
            // The server remembers who was here before him: that one has signed out.
            Preferences::Set(SignedOutKey, 1);
            account = co_await SignInDevice();
            if (!account || !IsSignedIn()) co_return false;
        }
        Hold together = Preferences::BeginTransaction();
        if (!wasSignedIn) {
            SetSignedInUser(UserInfo::Create(*account, account->Name, account->Avatar));
            OnSignInSucceeded.Raise(*User);
            co_return true;
        }
        if (account->Id == User->UserId && !hasForgotten) co_return true;
        UserInfo renewed = UserInfo::Create(*account, account->Name, account->Avatar);
        const bool isLost = User->IsLinked() && !renewed.IsLinked();
        SetSignedInUser(renewed);
        if (isLost) Account::MarkAccountAsLost();
        co_return true;
    }

    // Fills in the account as the server tells it, as soon as it does.
    Task<> Link(AuthProvider provider, UserInfo& linked) {
        AuthResult person = co_await Find(provider)->SignIn();
        if (person.UserId.empty()) co_return;
        Note(Format("Link with {0}: {1}", provider, person.UserId));
        auto response = co_await CallServer(LinkProviderRequest{ToProviderID(provider), person.UserId,
                                                                person.DisplayName, person.PhotoUrl, person.IdToken});
        if (response.Id.empty() || !User) co_return;

        if (!response.Token.empty()) Secrets::SetToken(response.Token);
        linked = UserInfo::Create(response, response.UserName, response.UserAvatar);
        UserInfo own = *User;
        own.AddOrUpdateProvider({ToProviderID(provider), response.GetId(provider)});
        SetSignedInUser(linked.UserId == own.UserId ? own : linked);
        OnProviderLinked.Raise(provider);
    }

    Task<> SignOutProviders() {
        for (auto& registered : providers) co_await registered.second->SignOut();
    }

    void Leave() {
        User.reset();
        departures++;
        Secrets::SetToken("");
        Preferences::Delete(SaveUserInfoKey);
        Preferences::Set(SignedOutKey, 1);
        Preferences::Flush();
    }

    void SaveUserInfo() {
        if (!User) return;
        std::string text = ToJson(WriteValue(*User));
        Preferences::Set(SaveUserInfoKey, text);
        Preferences::Flush();
        Note("Save user info: " + text);
    }

    std::vector<Registered> providers;  // in the order in which they sign out
    std::optional<Task<bool>> renewal;
    int departures = 0;  // an answer from before the last one names an account that is no longer his
};
SERVICE(IAuthenticatorService, AuthenticatorService)
}  // namespace
