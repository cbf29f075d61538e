// The section of the settings for the cloud save. It has a button that uploads the saved game, and a button that
// restores it. Each action has a cooldown of 30 minutes. During this time, a gray button replaces the normal one, and a
// tap on it shows the remaining time.
#include "ui/settings/CloudSection.h"

#include "engine/device/Language.h"
#include "framework/LocalTime.h"
#include "services/account/Account.h"
#include "services/account/CloudSave.h"
#include "services/account/Messages.h"
#include "services/web/ServerAddress.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/CloudTransfer.h"

COMPONENT(CloudSection);

namespace {
// Returns the translation key of the text that says where the cloud save is stored. Only a linked account can be used
// on other devices.
const char* GetLocationTerm() {
    if (!UsesRemoteServer()) return "Cloud/OnThisComputer";
    return Account::GetLinkedAccountId().empty() ? "Cloud/LinkFirst" : "Cloud/OnTheServer";
}

void ShowNormalOrGrayButton(Object& normalButton, Object& grayButton, int64_t lastTransferTime) {
    const bool isAvailable = HasCloudSaveCooldownPassed(lastTransferTime);
    normalButton.SetActive(isAvailable);
    grayButton.SetActive(!isAvailable);
}
}  // namespace

void CloudSection::OnWake() {
    Listen(On::LanguageChanged, &CloudSection::Redraw);
    SubscribeToAccountMessages<SignedInMessage, AuthProviderLinkedMessage, UpdatedUserMetadataMessage>(
        Owner(), [this] { Redraw(); });
}

void CloudSection::Redraw() {
    ShowLastUploadTime();
    SaveLocation().SetText(Tr(GetLocationTerm()));
    ShowNormalOrGrayButton(UploadButton(), GrayUploadButton(), CloudSave::GetLastUploadUnixTime());
    ShowNormalOrGrayButton(RestoreButton(), GrayRestoreButton(), CloudSave::GetLastRestoreUnixTime());
}

void CloudSection::ShowLastUploadTime() {
    const int64_t lastUploadTime = CloudSave::GetLastUploadUnixTime();
    const bool hasUploaded = lastUploadTime > 0;
    LastUploadTime().Owner().SetActive(hasUploaded);
    if (!hasUploaded) return;
    const std::string formattedTime = ToLocalTime(DateTime::FromUnixTime(lastUploadTime)).ToString();
    LastUploadTime().SetText(Format("{0}: {1}", Tr("Last_Saved"), formattedTime));
}

void CloudSection::Upload() {
    CloudTransfer::Upload([section = Ref<CloudSection>(*this)] {  // the menu may have closed during the upload
        if (section) section->Redraw();
    });
}

// Also compares the cloud save with the saved game, so that the player can choose one of them.
void CloudSection::Restore() { CloudTransfer::DownloadAndCompare(); }

void CloudSection::ExplainUploadCooldown() { ExplainCooldown(CloudSave::GetLastUploadUnixTime()); }
void CloudSection::ExplainRestoreCooldown() { ExplainCooldown(CloudSave::GetLastRestoreUnixTime()); }

void CloudSection::ExplainCooldown(int64_t lastTransferTime) {
    const bool hasJustEnded = HasCloudSaveCooldownPassed(lastTransferTime);
    if (hasJustEnded) Redraw();  // shows the normal button again
    else ShowCloudSaveCooldown(lastTransferTime);
}
