// The part of the settings that uploads the profile and fetches it back, each at most once in half an hour.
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
    Object *btnSave = nullptr, *btnSaved = nullptr;  // each button has a face for when it must wait
    Object *btnLoad = nullptr, *btnLoaded = nullptr;
    Text *tmpLastSaved = nullptr, *txtWhere = nullptr;
    FIELDS(btnSave, btnSaved, btnLoad, btnLoaded, tmpLastSaved, txtWhere)
    ACTIONS(SaveDataCloud, SavedDataCloud, LoadDataCloud, LoadedDataCloud)

    void SaveDataCloud() { Send(this, CloudSave::Upload); }
    void SavedDataCloud() { OnWaiting(CloudSave::GetLastUploadTime()); }
    void LoadDataCloud() { Restore(); }
    void LoadedDataCloud() { OnWaiting(CloudSave::GetLastRestoreTime()); }

private:
    void OnWake() override {
        Listen(On::LanguageChanged, &CloudSection::UpdateUISyncSave);
        SubscribeToMessages<SignedInMessage, AuthProviderLinkedMessage, UpdatedUserMetadataMessage>(
            Owner(), [this] { UpdateUISyncSave(); });
    }
    void OnEnable() override { UpdateUISyncSave(); }

    // The wait may have ended while the settings were open.
    void OnWaiting(int64_t stamp) {
        if (HasCloudSaveCooldownPassed(stamp)) UpdateUISyncSave();
        else ShowCloudSaveCooldown(stamp);
    }

    void UpdateUISyncSave() {
        int64_t saved = CloudSave::GetLastUploadTime(), loaded = CloudSave::GetLastRestoreTime();
        tmpLastSaved->Owner().SetActive(saved > 0);
        tmpLastSaved->SetText(
            Format("{0}: {1}", Tr("Last_Saved"), ToLocalTime(DateTime::FromUnixTime(saved)).ToString()));
        txtWhere->SetText(Tr(Where()));
        btnSave->SetActive(HasCloudSaveCooldownPassed(saved));
        btnSaved->SetActive(!HasCloudSaveCooldownPassed(saved));
        btnLoad->SetActive(HasCloudSaveCooldownPassed(loaded));
        btnLoaded->SetActive(!HasCloudSaveCooldownPassed(loaded));
    }

    // Only who has linked his account can fetch the copy from elsewhere.
    static const char* Where() {
        if (!UsesRemoteServer()) return "Cloud/OnThisComputer";
        return Account::GetLinkedId().empty() ? "Cloud/LinkFirst" : "Cloud/OnTheServer";
    }

    static Task<> Send(Ref<CloudSection> section, Task<CloudSave::UploadResult> (*upload)()) {
        Hold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) co_return ShowServerUnreachable();
        CloudSave::UploadResult end = co_await upload();
        if (end == CloudSave::UploadResult::Failed) co_return ShowToast("Cannot_Save_Data");
        if (end == CloudSave::UploadResult::TooLarge) {
            CloudSave::TakeSizeWarning();  // he reads it now
            co_return ShowToast("Too_Much_Gear");
        }
        if (end == CloudSave::UploadResult::NeedsConsent) co_return AskToReplace(section);
        CloudSave::SaveUploadTime();
        if (section) section->UpdateUISyncSave();
        ShowToast(Account::TakeAccountLostNotice() ? "Account_Lost" : "Save_Data_Successfully");
    }

    static void AskToReplace(Ref<CloudSection> section) {
        if (!section) return;
        GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Are you sure?", "Replace_Cloud_Copy", true,
                                     [section] { Send(section, CloudSave::UploadAndReplace); }, {});
    }

    static Task<> Restore() {
        Hold spinner = ShowSpinner();
        if (!co_await Account::EnsureSignedIn()) co_return ShowServerUnreachable();
        auto fetched = co_await CloudSave::Download();
        if (fetched) UICloudSaveConflict::OpenWith(std::move(*fetched), UnbiasedTime::UtcNow());
        else ShowToast(Account::TakeAccountLostNotice() ? "Account_Lost" : "Cannot_Load_Data");
    }
};
COMPONENT(CloudSection)
}  // namespace
