// The dialog that lets the player choose between the saved game on this device and the one on the server. The other
// one is overwritten.
#include "ui/settings/UICloudSaveConflict.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "framework/LocalTime.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/player/User.h"
#include "save/storage/CloudSaveText.h"
#include "services/account/CloudRevisions.h"
#include "services/account/PendingUploads.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
constexpr const char* LineFormat = "{0}:\n<color=green>{1}</color>";

// Whether this version of the game can read the cloud save.
bool IsReadable(const CloudSave::DownloadedSave& cloudSave) { return !cloudSave.Records.empty(); }

std::string FormatTimeLine(const std::string& term, DateTime time) {
    return Format(LineFormat, Tr(term), ToLocalTime(time).ToString("yyyy-MM-dd HH:mm"));
}
std::string FormatChapterLine(int lastComplete) { return Format(LineFormat, Tr("Highest_Chapter"), lastComplete + 1); }
}  // namespace

bool UICloudSaveConflict::OpenDialog(CloudSave::DownloadedSave cloudSave, DateTime lastPlayedTime) {
    if (!IsReadable(cloudSave)) {
        ShowToast("Cloud_Copy_Unreadable");
        return false;
    }
    const bool isInMenu = GetMenuScene() != nullptr;
    if (!isInMenu) return false;
    UIBackableView* panel = UISceneLoader::S().FindOrCreatePanel("UICloudSaveConflict");
    auto& dialog = *panel->GetComponent<UICloudSaveConflict>();
    dialog.CompareWithCloudSave(std::move(cloudSave));
    if (!dialog.IsActive()) dialog.ShowWithLastPlayedTime(lastPlayedTime);
    return true;
}

void UICloudSaveConflict::ShowWithLastPlayedTime(DateTime lastPlayedTime) {
    tmpLocalLastSaved->SetText(FormatTimeLine("Last_Played", lastPlayedTime));
    Show();
}

void UICloudSaveConflict::CompareWithCloudSave(CloudSave::DownloadedSave cloudSave) {
    tmpLocalHighestChapter->SetText(FormatChapterLine(Save::User.LastComplete()));
    tmpCloudLastSaved->SetText(FormatTimeLine("Last_Saved", cloudSave.UpdatedAt));
    tmpCloudHighestChapter->SetText(FormatChapterLine(GetLastCompletedZone(cloudSave.Records)));
    cloud = std::move(cloudSave);
}

void UICloudSaveConflict::Show() {
    UIBackableView::Show();
    conflictHold = CloudSave::ConflictQuestion.SetTemporarily();
}

void UICloudSaveConflict::Hide() {
    UIBackableView::Hide();
    cloud = {};
    conflictHold.Release();
    On::HideUI.Post("UICloudSaveConflict");
}

void UICloudSaveConflict::CloudConfirm() {
    const int64_t lastRestoreTime = CloudSave::GetRestoreUnixTime(cloud);
    if (HasCloudSaveCooldownPassed(lastRestoreTime))
        GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Overwrite_Local_With_Cloud",
                                  [this] { RestoreIfCurrent(this); });
    else ShowCloudSaveCooldown(lastRestoreTime);
}

Task<> UICloudSaveConflict::RestoreIfCurrent(Ref<UICloudSaveConflict> dialog) {
    ScopedHold spinner = ShowSpinner();
    std::optional<CloudSave::DownloadedSave> latestSave = co_await CloudSave::Download();  // nullopt if it has failed
    spinner.Release();
    const bool isDialogOpen = dialog && dialog->IsActive();
    if (!isDialogOpen) co_return;

    const CloudSave::DownloadedSave& displayedSave = dialog->cloud;
    const bool hasServerOtherSave =
        CloudSave::NeedsConsentToUpload() && CloudRevisions::GetCloudRevisionId() != displayedSave.RevisionId;
    const bool wasServerResetToOlderSave = latestSave && latestSave->UpdatedAt < displayedSave.UpdatedAt;
    if (!hasServerOtherSave || wasServerResetToOlderSave) dialog->OnYesCloudConfirm();
    else if (latestSave) dialog->ShowNewerCloudSave(std::move(*latestSave));
    else ShowServerUnreachable();
}

// Shows the cloud save that has replaced the displayed one, so that the player can choose again.
void UICloudSaveConflict::ShowNewerCloudSave(CloudSave::DownloadedSave newerSave) {
    if (IsReadable(newerSave)) {
        CompareWithCloudSave(std::move(newerSave));
        ShowNotice("Cloud_Copy_Changed");
    } else {
        ShowToast("Cloud_Copy_Unreadable");
        Hide();  // the displayed cloud save does not exist on the server
    }
}

void UICloudSaveConflict::LocalConfirm() {
    GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Overwrite_Cloud_With_Local",
                              [this] { OnYesLocalConfirm(); });
}

void UICloudSaveConflict::OnYesCloudConfirm() {
    const bool isRestored = CloudSave::RestoreFromCloud(cloud);
    if (isRestored) ApplyChoice();
    else ShowToast("Cannot_Load_Data");
}

void UICloudSaveConflict::OnYesLocalConfirm() {
    CloudSave::KeepLocalProgress(cloud);
    ApplyChoice();
}

void UICloudSaveConflict::ApplyChoice() {
    PendingUploads::SyncWithCloud();
    Hide();
    ReloadMenu();
}

COMPONENT(UICloudSaveConflict, UIBackableView);
