// The section of the settings for the cloud save. It has a button that uploads the saved game, and a button that
// restores it. Each action has a cooldown of 30 minutes. During this time, a gray button replaces its button.
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "framework/LocalTime.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/Messages.h"
#include "services/web/ServerAddress.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/CloudTransfer.h"

namespace {
// Returns the translation key of the text that says where the cloud save is stored. Only a linked account can be used
// on other devices.
const char* GetLocationTerm() {
    if (!UsesRemoteServer()) return "Cloud/OnThisComputer";
    return Account::GetLinkedAccountId().empty() ? "Cloud/LinkFirst" : "Cloud/OnTheServer";
}

class CloudSection : public Component {
public:
    Object *btnSave = nullptr, *btnSaved = nullptr;     // uploads the saved game, and its gray replacement
    Object *btnLoad = nullptr, *btnLoaded = nullptr;    // restores the cloud save, and its gray replacement
    Text *tmpLastSaved = nullptr, *txtWhere = nullptr;  // time of the last upload, and where the cloud save is stored
    FIELDS(btnSave, btnSaved, btnLoad, btnLoaded, tmpLastSaved, txtWhere)
    ACTIONS(SaveDataCloud, SavedDataCloud, LoadDataCloud, LoadedDataCloud)

    // Called when the player taps one of the two normal buttons.
    void SaveDataCloud() {
        CloudTransfer::Upload([section = Ref<CloudSection>(*this)] {  // the menu may have closed during the upload
            if (section) section->UpdateUISyncSave();
        });
    }
    void LoadDataCloud() { CloudTransfer::DownloadAndCompare(); }

    // Called when the player taps the gray replacement of one of these buttons.
    void SavedDataCloud() { ExplainCooldown(CloudSave::GetLastUploadUnixTime()); }
    void LoadedDataCloud() { ExplainCooldown(CloudSave::GetLastRestoreUnixTime()); }

private:
    // Shows the remaining cooldown. If it has just ended, shows the normal button again instead.
    void ExplainCooldown(int64_t lastTransferTime) {
        if (HasCloudSaveCooldownPassed(lastTransferTime)) UpdateUISyncSave();
        else ShowCloudSaveCooldown(lastTransferTime);
    }

    void OnWake() override {
        Listen(On::LanguageChanged, &CloudSection::UpdateUISyncSave);
        SubscribeToAccountMessages<SignedInMessage, AuthProviderLinkedMessage, UpdatedUserMetadataMessage>(
            Owner(), [this] { UpdateUISyncSave(); });
    }
    void OnEnable() override { UpdateUISyncSave(); }

    void UpdateUISyncSave() {
        ShowLastUploadTime();
        txtWhere->SetText(Tr(GetLocationTerm()));
        ShowNormalOrGrayButton(*btnSave, *btnSaved, CloudSave::GetLastUploadUnixTime());
        ShowNormalOrGrayButton(*btnLoad, *btnLoaded, CloudSave::GetLastRestoreUnixTime());
    }
    static void ShowNormalOrGrayButton(Object& normalButton, Object& grayButton, int64_t lastTransferTime) {
        const bool isAvailable = HasCloudSaveCooldownPassed(lastTransferTime);
        normalButton.SetActive(isAvailable);
        grayButton.SetActive(!isAvailable);
    }
    void ShowLastUploadTime() {
        const int64_t lastUploadTime = CloudSave::GetLastUploadUnixTime();
        const bool hasUploaded = lastUploadTime > 0;
        tmpLastSaved->Owner().SetActive(hasUploaded);
        if (!hasUploaded) return;
        const std::string formattedTime = ToLocalTime(DateTime::FromUnixTime(lastUploadTime)).ToString();
        tmpLastSaved->SetText(Format("{0}: {1}", Tr("Last_Saved"), formattedTime));
    }
};
COMPONENT(CloudSection);
}  // namespace
