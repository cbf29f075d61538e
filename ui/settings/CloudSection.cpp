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
    Object *btnSave = nullptr, *btnSaved = nullptr;  // `btnSaved` replaces `btnSave` during the cooldown
    Object *btnLoad = nullptr, *btnLoaded = nullptr;
    Text *tmpLastSaved = nullptr, *txtWhere = nullptr;
    FIELDS(btnSave, btnSaved, btnLoad, btnLoaded, tmpLastSaved, txtWhere)
    ACTIONS(SaveDataCloud, SavedDataCloud, LoadDataCloud, LoadedDataCloud)

    void SaveDataCloud() { UploadSave(this, CloudSave::Upload); }
    void SavedDataCloud() { ShowRemainingCooldown(CloudSave::GetLastUploadTime()); }
    void LoadDataCloud() { Restore(); }
    void LoadedDataCloud() { ShowRemainingCooldown(CloudSave::GetLastRestoreTime()); }

private:
    void OnWake() override {
        Listen(On::LanguageChanged, &CloudSection::UpdateUISyncSave);
        SubscribeToMessages<SignedInMessage, AuthProviderLinkedMessage, UpdatedUserMetadataMessage>(
            Owner(), [this] { UpdateUISyncSave(); });
    }
    void OnEnable() override { UpdateUISyncSave(); }

    // Shows a toast with the remaining cooldown. If the cooldown has ended, updates the buttons instead.
    void ShowRemainingCooldown(int64_t lastTime) {
        if (HasCloudSaveCooldownPassed(lastTime)) UpdateUISyncSave();
        else ShowCloudSaveCooldown(lastTime);
    }

    void UpdateUISyncSave() {
        int64_t saved = CloudSave::GetLastUploadTime(), loaded = CloudSave::GetLastRestoreTime();
        tmpLastSaved->Owner().SetActive(saved > 0);
        tmpLastSaved->SetText(
            Format("{0}: {1}", Tr("Last_Saved"), ToLocalTime(DateTime::FromUnixTime(saved)).ToString()));
        txtWhere->SetText(Tr(GetLocationTerm()));
        btnSave->SetActive(HasCloudSaveCooldownPassed(saved));
        btnSaved->SetActive(!HasCloudSaveCooldownPassed(saved));
        btnLoad->SetActive(HasCloudSaveCooldownPassed(loaded));
        btnLoaded->SetActive(!HasCloudSaveCooldownPassed(loaded));
    }

    // Returns the translation key of the text that says where the cloud save is stored. Only a linked account can be
    // used on other devices.
    static const char* GetLocationTerm() {
        if (!UsesRemoteServer()) return "Cloud/OnThisComputer";
        return Account::GetLinkedAccountId().empty() ? "Cloud/LinkFirst" : "Cloud/OnTheServer";
    }

    static Task<> UploadSave(Ref<CloudSection> section, Task<CloudSave::UploadResult> (*upload)()) {
        Hold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) co_return ShowServerUnreachable();
        CloudSave::UploadResult result = co_await upload();
        if (result == CloudSave::UploadResult::Failed) co_return ShowToast("Cannot_Save_Data");
        if (result == CloudSave::UploadResult::TooLarge) {
            CloudSave::ConsumeSizeWarning();  // clears the warning, because the toast shows it
            co_return ShowToast("Too_Much_Gear");
        }
        if (result == CloudSave::UploadResult::NeedsConsent) co_return AskToReplace(section);
        CloudSave::SaveManualUploadTime();
        if (section) section->UpdateUISyncSave();
        ShowToast(Account::ConsumeAccountLostNotice() ? "Account_Lost" : "Save_Data_Successfully");
    }

    static void AskToReplace(Ref<CloudSection> section) {
        if (!section) return;
        GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Are you sure?", "Replace_Cloud_Copy", true,
                                     [section] { UploadSave(section, CloudSave::ForceUpload); }, {});
    }

    static Task<> Restore() {
        Hold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) co_return ShowServerUnreachable();
        auto cloudSave = co_await CloudSave::Download();
        if (cloudSave) UICloudSaveConflict::OpenDialog(std::move(*cloudSave), UnbiasedTime::UtcNow());
        else ShowToast(Account::ConsumeAccountLostNotice() ? "Account_Lost" : "Cannot_Load_Data");
    }
};
COMPONENT(CloudSection)
}  // namespace
