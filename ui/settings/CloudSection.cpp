// The section of the settings that uploads and restores the cloud save. Each action has a cooldown of 30 minutes.
#include "engine/device/Language.h"
#include "framework/LocalTime.h"
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "services/account/Account.h"
#include "services/account/Messages.h"
#include "services/web/ServerAddress.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
class CloudSection : public Component {
public:
    // The buttons that upload and restore the cloud save. During the cooldown of an action, a grey button replaces its
    // button: `btnSaved` and `btnLoaded`.
    Object *btnSave = nullptr, *btnSaved = nullptr;
    Object *btnLoad = nullptr, *btnLoaded = nullptr;
    Text *tmpLastSaved = nullptr, *txtWhere = nullptr;  // time of the last upload, and where the cloud save is stored
    FIELDS(btnSave, btnSaved, btnLoad, btnLoaded, tmpLastSaved, txtWhere)
    ACTIONS(SaveDataCloud, SavedDataCloud, LoadDataCloud, LoadedDataCloud)

    // Called when the player taps one of the buttons.
    void SaveDataCloud() { UploadSave(this, CloudSave::Upload); }
    void LoadDataCloud() { DownloadAndCompare(); }
    // Called when the player taps one of the grey buttons.
    void SavedDataCloud() { ShowRemainingCooldown(CloudSave::GetLastUploadUnixTime()); }
    void LoadedDataCloud() { ShowRemainingCooldown(CloudSave::GetLastRestoreUnixTime()); }

private:
    void OnWake() override {
        Listen(On::LanguageChanged, &CloudSection::UpdateUISyncSave);
        SubscribeToAccountMessages<SignedInMessage, AuthProviderLinkedMessage, UpdatedUserMetadataMessage>(
            Owner(), [this] { UpdateUISyncSave(); });
    }
    void OnEnable() override { UpdateUISyncSave(); }

    // Shows a toast with the remaining cooldown. If the cooldown has ended, updates the buttons instead.
    void ShowRemainingCooldown(int64_t lastTime) {
        if (HasCloudSaveCooldownPassed(lastTime)) UpdateUISyncSave();
        else ShowCloudSaveCooldown(lastTime);
    }

    void UpdateUISyncSave() {
        ShowLastUploadTime();
        txtWhere->SetText(Tr(GetLocationTerm()));
        UpdateButtons();
    }
    void ShowLastUploadTime() {
        const int64_t lastUploadTime = CloudSave::GetLastUploadUnixTime();
        const bool hasUploaded = lastUploadTime > 0;
        const std::string formattedTime = ToLocalTime(DateTime::FromUnixTime(lastUploadTime)).ToString();
        tmpLastSaved->Owner().SetActive(hasUploaded);
        tmpLastSaved->SetText(Format("{0}: {1}", Tr("Last_Saved"), formattedTime));
    }
    // Replaces the button of an action by a grey button during the action's cooldown.
    void UpdateButtons() {
        const bool canUpload = HasCloudSaveCooldownPassed(CloudSave::GetLastUploadUnixTime());
        const bool canRestore = HasCloudSaveCooldownPassed(CloudSave::GetLastRestoreUnixTime());
        btnSave->SetActive(canUpload);
        btnSaved->SetActive(!canUpload);
        btnLoad->SetActive(canRestore);
        btnLoaded->SetActive(!canRestore);
    }

    // Returns the translation key of the text that says where the cloud save is stored. Only a linked account can be
    // used on other devices.
    static const char* GetLocationTerm() {
        if (!UsesRemoteServer()) return "Cloud/OnThisComputer";
        return Account::GetLinkedAccountId().empty() ? "Cloud/LinkFirst" : "Cloud/OnTheServer";
    }

    // `upload` is CloudSave::Upload or CloudSave::ForceUpload.
    using UploadFunction = Task<CloudSave::UploadResult> (*)();
    static Task<> UploadSave(Ref<CloudSection> section, UploadFunction upload) {
        ScopedHold spinner = ShowSpinner();
        const bool isSignedIn = co_await Account::EnsureSignedIn();
        if (isSignedIn) HandleUploadResult(section, co_await upload());
        else ShowServerUnreachable();
    }

    static void HandleUploadResult(Ref<CloudSection> section, CloudSave::UploadResult result) {
        switch (result) {
            case CloudSave::UploadResult::Done:
                CloudSave::SaveManualUploadTime();  // starts the cooldown
                if (section) section->UpdateUISyncSave();
                ShowAccountLostOr("Save_Data_Successfully");
                break;
            case CloudSave::UploadResult::NeedsConsent:
                AskToReplace(section);
                break;
            case CloudSave::UploadResult::TooLarge:
                ShowToast("Too_Much_Gear");
                CloudSave::MarkSaveSizeWarningAsShown();
                break;
            case CloudSave::UploadResult::Failed:
                ShowToast("Cannot_Save_Data");
                break;
        }
    }

    // Shows a toast with the translation of `translationKey`. If the server has lost the account, shows this news
    // instead, but only once.
    static void ShowAccountLostOr(const char* translationKey) {
        const bool wasAccountLost = Account::ClearLostAccountMessage();
        ShowNotice(wasAccountLost ? "Account_Lost" : translationKey);
    }

    static void AskToReplace(Ref<CloudSection> section) {
        if (!section) return;
        GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Replace_Cloud_Copy",
                                  [section] { UploadSave(section, CloudSave::ForceUpload); });
    }

    // Downloads the cloud save and opens the dialog in which the player can restore it.
    static Task<> DownloadAndCompare() {
        ScopedHold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) {
            ShowServerUnreachable();
            co_return;
        }
        auto cloudSave = co_await CloudSave::Download();
        const DateTime lastPlayedTime = UnbiasedTime::UtcNow();  // the player is playing now
        if (cloudSave) UICloudSaveConflict::OpenDialog(std::move(*cloudSave), lastPlayedTime);
        else ShowAccountLostOr("Cannot_Load_Data");
    }
};
COMPONENT(CloudSection);
}  // namespace
