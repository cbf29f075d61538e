#include "services/account/AuthenticatorService.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/JsonHelper.h"
#include "framework/Settings.h"
#include "save/DatasaveManager.h"
#include "save/player/General.h"
#include "services/account/Account.h"
#include "services/account/AccountCalls.h"
#include "services/account/CloudRevisions.h"
#include "services/account/Messages.h"
#include "services/account/PendingUploads.h"
#include "services/account/Secrets.h"
#include "services/account/ServerRestore.h"

namespace {
const std::string SaveUserInfoKey = "save_user_info";
const std::string SignedOutKey = "signed_out";  // set while the server has yet to confirm a sign-out

void LogServiceMessage(const std::string& message) { Log("[AuthenticatorService] " + message); }

// Logs an exception of a request to the server or to a sign-in provider. The player can try again.
void LogFailedAction(const std::string& action, const std::exception& exception) {
    LogServiceMessage(action + " encountered an error: " + exception.what());
}

class AuthenticatorService : public IAuthenticatorService {
public:
    int Priority() const override { return 1; }
    Task<> OnInit(Architecture& architecture) override {
        Secrets::LoadFromProfile();
        for (AuthProvider provider : {AuthProvider::Device, AuthProvider::Google, AuthProvider::Facebook})
            AddAuthenticationProvider(provider, CreateAuthenticationProvider(provider));
        LoadUserInfo();
        architecture.ApplicationPauseEvent.Subscribe([this](bool isPaused) {
            if (isPaused) SaveUserInfo();
        });
        ForwardSignalsToMessageBus();
        co_return;
    }

    Task<> SignIn() override {
        if (!IsSignedIn()) co_await FetchToken(/*rejectedToken=*/"");
    }

    Task<> SignInDeviceOnly() override {
        if (IsSignedIn()) co_return;
        std::optional<SignInResponse> account = co_await SignInWithDevice();
        if (!account) co_return;
        ScopedHold transaction = Preferences::BeginTransaction();
        ServerRestore::DetectServerDataLoss(*account);
        const AccountIds idsWithoutLinkedProviders{.Id = account->Id};
        SetSignedInUser(UserInfo::Create(idsWithoutLinkedProviders, account->Name, account->Avatar));
    }

    Task<bool> FetchToken(std::string rejectedToken) override {
        const std::string currentToken = Secrets::GetAccountToken();
        const bool hasUsableToken = !currentToken.empty() && currentToken != rejectedToken;
        if (IsSignedIn() && hasUsableToken) co_return true;
        // Each sign-in invalidates the previous token, so parallel calls share one sign-in.
        const bool isRenewing = tokenRenewal && !tokenRenewal->IsDone();
        if (!isRenewing) tokenRenewal = RenewToken();
        Task<bool> sharedRenewal = *tokenRenewal;
        co_return co_await sharedRenewal;
    }

    Task<> SignOut() override {
        co_await SignOutProviders();
        ScopedHold transaction = Preferences::BeginTransaction();
        Save::General.DetachFromAccount();
        DatasaveManager::FlushPendingWrites();
        ClearAccount();
        transaction.Release();
        OnSignedOut.Raise();
    }

    Task<> DeleteAccount() override {
        if (!IsSignedIn()) co_return;
        try {
            DeleteAccountResponse response = co_await CallServer(DeleteAccountRequest{});
            if (response.IsSucceeded()) co_await SignOutOfDeletedAccount();
        } catch (const std::exception& exception) {
            LogFailedAction("Delete account", exception);
        }
    }

    bool Supports(AuthProvider provider) const override { return FindProvider(provider); }

    Task<UserInfo> LinkProvider(AuthProvider provider) override {
        UserInfo linkedAccount;  // its ID stays empty if nothing was linked
        if (!IsSignedIn() || !Supports(provider)) co_return linkedAccount;
        try {
            const LinkProviderResponse response = co_await SignInAndRequestLink(provider);
            const bool isLinked = !response.Id.empty();
            const bool hasSignedOutDuringRequest = !IsSignedIn();
            if (!isLinked || hasSignedOutDuringRequest) co_return linkedAccount;

            if (!response.Token.empty()) Secrets::SaveAccountToken(response.Token);
            linkedAccount = response.GetUserInfo();
            const bool belongedToOtherAccount = linkedAccount.UserId != User->UserId;
            if (belongedToOtherAccount) SetSignedInUser(linkedAccount);
            else AddLinkedIdentity(provider, response.GetId(provider));
            OnProviderLinked.Raise(provider);
        } catch (const std::exception& exception) {
            LogFailedAction("Link with " + GetEnumName(provider), exception);
        }
        co_return linkedAccount;
    }

    Task<> UnlinkProvider(AuthProvider provider) override {
        if (!IsSignedIn()) co_return;
        const std::string providerId = ToProviderID(provider);
        try {
            UnlinkProviderResponse response = co_await CallServer(UnlinkProviderRequest{providerId});
            if (response.IsFailed()) co_return;
            if (IAuthenticationProvider* unlinkedProvider = FindProvider(provider))
                co_await unlinkedProvider->SignOut();
            if (User) User->RemoveProvider(providerId);
            OnProviderUnlinked.Raise(provider);
            SaveUserInfo();
        } catch (const std::exception& exception) {
            LogFailedAction("Unlink with " + GetEnumName(provider), exception);
        }
    }

    Task<> UpdateProfile(std::string userName, std::string photoUrl) override {
        if (!IsSignedIn()) co_return;
        try {
            UpdateProfileResponse response = co_await CallServer(UpdateProfileRequest{userName, photoUrl});
            const bool hasSignedOutDuringRequest = !IsSignedIn();
            if (!response.IsStatusOk() || hasSignedOutDuringRequest) co_return;
            User->DisplayName = response.Name;
            User->PhotoUrl = response.Avatar;
            User->Banned = response.Ban == 1;
        } catch (const std::exception& exception) {
            LogFailedAction("Update profile", exception);
        }
    }

    void SetSignedInUser(UserInfo newUser) override {
        const bool hasSwitchedAccount = !User || User->UserId != newUser.UserId;
        User = std::move(newUser);
        SaveUserAndProgress(hasSwitchedAccount);
        if (hasSwitchedAccount) DispatchAccountMessage(SignedInMessage{*User});
    }

    void AddAuthenticationProvider(AuthProvider provider,
                                   std::unique_ptr<IAuthenticationProvider> implementation) override {
        auto existing = std::ranges::find(providers, provider, &RegisteredProvider::Name);
        if (existing != providers.end()) existing->Implementation = std::move(implementation);
        else providers.push_back({provider, std::move(implementation)});
    }

private:
    struct RegisteredProvider {
        AuthProvider Name;
        std::unique_ptr<IAuthenticationProvider> Implementation;
    };

    // Forwards the signals of this service to the message bus, which screens listen to.
    void ForwardSignalsToMessageBus() {
        OnSignedOut.Subscribe([] { DispatchAccountMessage(SignedOutMessage{}); });
        OnAccountDeleted.Subscribe([] { DispatchAccountMessage(DeletedAccountMessage{}); });
        OnProviderLinked.Subscribe(
            [](AuthProvider linkedProvider) { DispatchAccountMessage(AuthProviderLinkedMessage{linkedProvider}); });
        OnProviderUnlinked.Subscribe(
            [](AuthProvider linkedProvider) { DispatchAccountMessage(AuthProviderUnlinkedMessage{linkedProvider}); });
    }

    IAuthenticationProvider* FindProvider(AuthProvider provider) const {
        auto found = std::ranges::find(providers, provider, &RegisteredProvider::Name);
        return found == providers.end() ? nullptr : found->Implementation.get();
    }

    // Signs in with this device, and stores the token. Returns nullopt if that fails.
    Task<std::optional<SignInResponse>> SignInWithDevice() {
        if (!Supports(AuthProvider::Device)) co_return std::nullopt;
        try {
            co_return co_await RequestAccountOfDevice();
        } catch (const std::exception& exception) {
            OnSignInFailed.Raise();
            Log(exception.what());
        }
        co_return std::nullopt;
    }

    // Returns nullopt if the server has no account for this device, or if the player signs out during the request.
    Task<std::optional<SignInResponse>> RequestAccountOfDevice() {
        const AuthResult device = co_await FindProvider(AuthProvider::Device)->SignIn();
        if (!device.HasSucceeded()) co_return std::nullopt;

        const int previousSignOutCount = signOutCount;
        SignInResponse response = co_await CallServer(SignInRequest{.Id = ConvertToLowerCase(device.UserId),
                                                                    .AppVersion = GetSetting("Version"),
                                                                    .SignedOut = Preferences::HasKey(SignedOutKey)});
        const bool hasSignedOutDuringRequest = signOutCount != previousSignOutCount;
        if (response.Id.empty() || hasSignedOutDuringRequest) co_return std::nullopt;

        Log("[SignInResponse] User " + response.Id + " signed-in.");
        Secrets::SaveAccountToken(response.Token);
        Preferences::Delete(SignedOutKey);
        co_return response;
    }

    static std::string ConvertToLowerCase(std::string text) {
        for (char& letter : text) letter = char(std::tolower(letter));
        return text;
    }

    // Signs in to get a new token. Returns false if that fails, or if the player signs in or out during the request.
    Task<bool> RenewToken() { return IsSignedIn() ? RepeatSignIn() : SignInNewUser(); }

    Task<bool> SignInNewUser() {
        std::optional<SignInResponse> account = co_await SignInWithDevice();
        if (!account || IsSignedIn()) co_return false;
        ServerRestore::DetectServerDataLoss(*account);
        ScopedHold transaction = Preferences::BeginTransaction();
        SetSignedInUser(account->GetUserInfo());
        OnSignInSucceeded.Raise(*User);
        co_return true;
    }

    // Signs in again although a player is signed in. The server may return another account than before.
    Task<bool> RepeatSignIn() {
        const std::optional<SignInResponse> account = co_await SignInWithDevice();
        if (!account || !IsSignedIn()) co_return false;
        const bool isServerRestored = ServerRestore::DetectServerDataLoss(*account);
        const bool isOtherAccount = account->Id != User->UserId;
        // If the server restores a backup from before a sign-out, it returns the previous player's account again.
        const bool hasServerForgottenSignOut = isServerRestored && isOtherAccount;
        if (hasServerForgottenSignOut) co_return co_await RepeatSignOutAndSignIn();
        ScopedHold transaction = Preferences::BeginTransaction();
        if (isServerRestored || isOtherAccount) ReplaceSignedInUser(account->GetUserInfo());
        co_return true;
    }

    // Tells the server again that the previous player has signed out, and signs in.
    Task<bool> RepeatSignOutAndSignIn() {
        Preferences::Set(SignedOutKey, 1);
        const std::optional<SignInResponse> account = co_await SignInWithDevice();
        if (!account || !IsSignedIn()) co_return false;
        ScopedHold transaction = Preferences::BeginTransaction();
        ReplaceSignedInUser(account->GetUserInfo());
        co_return true;
    }

    void ReplaceSignedInUser(const UserInfo& newUser) {
        const bool hasLostLinkedAccount = User->HasLinkedSignInProvider() && !newUser.HasLinkedSignInProvider();
        SetSignedInUser(newUser);
        if (hasLostLinkedAccount) Account::MarkAccountAsLostByServer();
    }

    // Signs in with the provider, and asks the server to link that identity to the account. The response is empty if
    // the player cancels the sign-in. It contains another account if the identity is already linked to that account.
    Task<LinkProviderResponse> SignInAndRequestLink(AuthProvider provider) {
        const AuthResult identity = co_await FindProvider(provider)->SignIn();
        if (!identity.HasSucceeded()) co_return {};
        LogServiceMessage("Link with " + GetEnumName(provider) + ": " + identity.UserId);
        co_return co_await CallServer(LinkProviderRequest{.ProviderId = ToProviderID(provider),
                                                          .UserId = identity.UserId,
                                                          .UserName = identity.DisplayName,
                                                          .UserAvatar = identity.PhotoUrl,
                                                          .IdToken = identity.IdToken});
    }

    void AddLinkedIdentity(AuthProvider provider, const std::string& identityId) {
        UserInfo updatedUser = *User;
        updatedUser.AddOrUpdateProvider({ToProviderID(provider), identityId});
        SetSignedInUser(updatedUser);
    }

    // Saves the account and the owner of the progress in one transaction, so that a crash cannot separate them.
    void SaveUserAndProgress(bool hasSwitchedAccount) {
        ScopedHold transaction = Preferences::BeginTransaction();
        SaveUserInfo();
        if (User->HasLinkedSignInProvider()) ConnectProgressToLinkedAccount(hasSwitchedAccount);
        DatasaveManager::FlushPendingWrites();
    }

    // Requests an upload of the progress on this device to the linked account. If the account has another cloud save,
    // the player decides first which of them to keep.
    static void ConnectProgressToLinkedAccount(bool hasSwitchedAccount) {
        PendingUploads::RequestUpload();
        CloudRevisions::HandleSignInToLinkedAccount(hasSwitchedAccount);
        Account::ReclaimProgressOfFormerAccount();
    }

    // The progress and purchases stay on the device, because the player cannot sign in to the deleted account again.
    Task<> SignOutOfDeletedAccount() {
        Log("[DeleteAccountResponse] Account has deleted.");
        co_await SignOutProviders();
        ClearAccount();
        OnAccountDeleted.Raise();
    }

    Task<> SignOutProviders() {
        for (const RegisteredProvider& provider : providers) co_await provider.Implementation->SignOut();
    }

    void ClearAccount() {
        User.reset();
        signOutCount++;
        Secrets::SaveAccountToken("");
        Preferences::Delete(SaveUserInfoKey);
        Preferences::Set(SignedOutKey, 1);
        Preferences::Flush();
    }

    void LoadUserInfo() {
        const std::string storedUser = Preferences::GetText(SaveUserInfoKey);
        const UserInfo user = JsonHelper::ParseObject<UserInfo>(storedUser).value_or(UserInfo());
        if (!user.UserId.empty()) User = user;
    }

    void SaveUserInfo() {
        if (!User) return;
        const std::string userText = ToJson(MakeValue(*User));
        Preferences::Set(SaveUserInfoKey, userText);
        Preferences::Flush();
        LogServiceMessage("Save user info: " + userText);
    }

    std::vector<RegisteredProvider> providers;
    std::optional<Task<bool>> tokenRenewal;  // the current or latest renewal of the token
    int signOutCount = 0;  // number of sign-outs; used to ignore responses to requests that were sent before a sign-out
};
SERVICE(IAuthenticatorService, AuthenticatorService)
}  // namespace
