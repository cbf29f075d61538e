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
const std::string SignedOutKey = "signed_out";  // set while the server has yet to confirm a sign-out

void LogMessage(const std::string& line) { Log("[AuthenticatorService] " + line); }

class AuthenticatorService : public IAuthenticatorService {
public:
    int Priority() const override { return 1; }
    Task<> OnInit(Architecture& architecture) override {
        Secrets::LoadFromProfile();
        for (AuthProvider provider : {AuthProvider::Device, AuthProvider::Google, AuthProvider::Facebook})
            AddAuthenticationProvider(provider, CreateAuthenticationProvider(provider));
        std::string error;
        UserInfo stored;
        ReadValue(ParseJson(Preferences::GetText(SaveUserInfoKey), error), stored);
        if (!stored.UserId.empty()) User = stored;
        architecture.ApplicationPauseEvent.Subscribe([this](bool isPaused) {
            if (isPaused) SaveUserInfo();
        });
        ForwardSignalsToMessageBus();
        co_return;
    }

    Task<> SignIn() override {
        if (!IsSignedIn()) co_await FetchToken("");
    }

    Task<> SignInDeviceOnly() override {
        if (IsSignedIn()) co_return;
        auto account = co_await SignInDevice();
        if (!account) co_return;
        Hold transaction = Preferences::BeginTransaction();
        ServerMark::CheckForServerRestore(*account);
        SetSignedInUser(UserInfo::Create({account->Id}, account->Name, account->Avatar));
    }

    Task<bool> FetchToken(std::string rejectedToken) override {
        bool hasToken = !Secrets::GetAccountToken().empty() && Secrets::GetAccountToken() != rejectedToken;
        if (IsSignedIn() && hasToken) co_return true;
        // Each sign-in invalidates the previous token, so parallel calls share one sign-in.
        if (!renewal || renewal->IsDone()) renewal = RenewToken();
        Task<bool> sharedRenewal = *renewal;
        co_return co_await sharedRenewal;
    }

    Task<> SignOut() override {
        co_await SignOutProviders();
        Hold transaction = Preferences::BeginTransaction();
        Save::General.DetachFromAccount();
        DatasaveManager::FlushPendingWrites();
        ClearAccount();
        transaction.Release();
        OnSignedOut.Raise();
    }

    Task<> DeleteAccount() override {
        if (!IsSignedIn()) co_return;
        try {
            auto response = co_await CallServer(DeleteAccountRequest{});
            if (response.IsFailed()) co_return;
            Log("[DeleteAccountResponse] Account has deleted.");
            co_await SignOutProviders();
            // The progress and purchases stay on the device, because the player cannot sign in to the deleted account
            // again.
            ClearAccount();
            OnAccountDeleted.Raise();
        } catch (const std::exception& e) {
            LogMessage(std::string("Delete account encountered an error: ") + e.what());
        }
    }

    bool Supports(AuthProvider provider) const override { return Find(provider); }

    Task<UserInfo> LinkProvider(AuthProvider provider) override {
        UserInfo linked;
        if (!IsSignedIn() || !Supports(provider)) co_return linked;
        try {
            co_await Link(provider, linked);
        } catch (const std::exception& e) {
            LogMessage(Format("Link with {0} encountered an error: {1}", provider, e.what()));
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
            LogMessage(Format("Unlink with {0} encountered an error: {1}", provider, e.what()));
        }
    }

    Task<> UpdateProfile(std::string userName, std::string photoUrl) override {
        if (!IsSignedIn()) co_return;
        try {
            auto response = co_await CallServer(UpdateProfileRequest{userName, photoUrl});
            if (!response.IsStatusOk() || !User) co_return;
            User->DisplayName = response.Name;
            User->PhotoUrl = response.Avatar;
            User->Banned = response.Ban == 1;
        } catch (const std::exception& e) {
            LogMessage(std::string("Update profile encountered an error: ") + e.what());
        }
    }

    void SetSignedInUser(UserInfo user) override {
        Hold transaction = Preferences::BeginTransaction();
        bool isDifferentAccount = !User || User->UserId != user.UserId;
        User = std::move(user);
        SaveUserInfo();
        if (User->IsLinked()) {
            PendingUploads::RequestUpload();
            CloudMarks::HandleAccountChange(isDifferentAccount);
            Account::ReclaimProgressAfterSignIn();
        }
        DatasaveManager::FlushPendingWrites();
        transaction.Release();
        if (isDifferentAccount) DispatchAccountMessage(SignedInMessage{*User});
    }

    void AddAuthenticationProvider(AuthProvider provider,
                                   std::unique_ptr<IAuthenticationProvider> implementation) override {
        auto found = std::ranges::find(providers, provider, &ProviderEntry::first);
        if (found == providers.end()) providers.emplace_back(provider, std::move(implementation));
        else found->second = std::move(implementation);
    }

private:
    using ProviderEntry = std::pair<AuthProvider, std::unique_ptr<IAuthenticationProvider>>;

    // Forwards the signals of this service to the message bus, which screens listen to.
    void ForwardSignalsToMessageBus() {
        OnSignedOut.Subscribe([] { DispatchAccountMessage(SignedOutMessage{}); });
        OnAccountDeleted.Subscribe([] { DispatchAccountMessage(DeletedAccountMessage{}); });
        OnProviderLinked.Subscribe(
            [](AuthProvider linkedProvider) { DispatchAccountMessage(AuthProviderLinkedMessage{linkedProvider}); });
        OnProviderUnlinked.Subscribe(
            [](AuthProvider linkedProvider) { DispatchAccountMessage(AuthProviderUnlinkedMessage{linkedProvider}); });
    }

    IAuthenticationProvider* Find(AuthProvider provider) const {
        auto found = std::ranges::find(providers, provider, &ProviderEntry::first);
        return found == providers.end() ? nullptr : found->second.get();
    }

    // Signs in with this device, and stores the token. Returns nullopt if that fails.
    Task<std::optional<SignInResponse>> SignInDevice() {
        if (!Find(AuthProvider::Device)) co_return {};
        try {
            AuthResult device = co_await Find(AuthProvider::Device)->SignIn();
            std::string deviceId = device.UserId;
            if (deviceId.empty()) co_return {};
            for (char& letter : deviceId) letter = char(std::tolower(letter));
            const int signOutsAtRequest = signOutCount;
            auto response =
                co_await CallServer(SignInRequest{deviceId, GetSetting("Version"), Preferences::HasKey(SignedOutKey)});
            if (response.Id.empty() || signOutCount != signOutsAtRequest) co_return {};
            Log("[SignInResponse] User " + response.Id + " signed-in.");
            Secrets::SaveAccountToken(response.Token);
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
        const bool isServerRestored = ServerMark::CheckForServerRestore(*account);
        if (wasSignedIn && isServerRestored && account->Id != User->UserId) {
            // The server was restored from a backup and assigns this device to a player who has signed out since. Sign
            // in again, and tell the server about the sign-out.
            Preferences::Set(SignedOutKey, 1);
            account = co_await SignInDevice();
            if (!account || !IsSignedIn()) co_return false;
        }
        Hold transaction = Preferences::BeginTransaction();
        if (!wasSignedIn) {
            SetSignedInUser(UserInfo::Create(*account, account->Name, account->Avatar));
            OnSignInSucceeded.Raise(*User);
            co_return true;
        }
        if (account->Id == User->UserId && !isServerRestored) co_return true;
        UserInfo renewedUser = UserInfo::Create(*account, account->Name, account->Avatar);
        const bool hasLostAccount = User->IsLinked() && !renewedUser.IsLinked();
        SetSignedInUser(renewedUser);
        if (hasLostAccount) Account::MarkAccountAsLost();
        co_return true;
    }

    // Links the account to an identity of `provider`. Fills `linked` as soon as the server has responded.
    Task<> Link(AuthProvider provider, UserInfo& linked) {
        AuthResult identity = co_await Find(provider)->SignIn();
        if (identity.UserId.empty()) co_return;
        LogMessage(Format("Link with {0}: {1}", provider, identity.UserId));
        auto response = co_await CallServer(LinkProviderRequest{
            ToProviderID(provider), identity.UserId, identity.DisplayName, identity.PhotoUrl, identity.IdToken});
        if (response.Id.empty() || !User) co_return;

        if (!response.Token.empty()) Secrets::SaveAccountToken(response.Token);
        linked = UserInfo::Create(response, response.UserName, response.UserAvatar);
        UserInfo updated = *User;
        updated.AddOrUpdateProvider({ToProviderID(provider), response.GetId(provider)});
        SetSignedInUser(linked.UserId == updated.UserId ? updated : linked);
        OnProviderLinked.Raise(provider);
    }

    Task<> SignOutProviders() {
        for (auto& entry : providers) co_await entry.second->SignOut();
    }

    void ClearAccount() {
        User.reset();
        signOutCount++;
        Secrets::SaveAccountToken("");
        Preferences::Delete(SaveUserInfoKey);
        Preferences::Set(SignedOutKey, 1);
        Preferences::Flush();
    }

    void SaveUserInfo() {
        if (!User) return;
        std::string text = ToJson(MakeValue(*User));
        Preferences::Set(SaveUserInfoKey, text);
        Preferences::Flush();
        LogMessage("Save user info: " + text);
    }

    std::vector<ProviderEntry> providers;
    std::optional<Task<bool>> renewal;
    int signOutCount = 0;  // number of sign-outs; used to ignore responses to requests that were sent before a sign-out
};
SERVICE(IAuthenticatorService, AuthenticatorService)
}  // namespace
