// What happens when the player chooses the cloud save in the dialog UICloudSaveConflict.
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "services/account/CloudRevisions.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

void UICloudSaveConflict::ChooseCloudSave() {
    const int64_t lastRestoreTime = CloudSave::GetRestoreUnixTime(cloud);
    if (!HasCloudSaveCooldownPassed(lastRestoreTime)) {
        ShowCloudSaveCooldown(lastRestoreTime);
        return;
    }
    GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Overwrite_Local_With_Cloud",
                              [this] { RestoreIfCurrent(this); });
}

// Downloads the cloud save again, because another device may have replaced it while the dialog was open.
Task<> UICloudSaveConflict::RestoreIfCurrent(Ref<UICloudSaveConflict> dialog) {
    ScopedHold spinner = ShowSpinner();
    std::optional<CloudSave::DownloadedSave> latestSave = co_await CloudSave::Download();  // nullopt if it has failed
    spinner.Release();
    const bool isDialogOpen = dialog && dialog->IsActive();
    if (!isDialogOpen) co_return;

    const CloudSave::DownloadedSave& displayedSave = dialog->cloud;
    const bool hasServerOtherSave =
        CloudSave::NeedsConsentToUpload() && CloudRevisions::GetCloudRevisionId() != displayedSave.RevisionId;
    // The server may have lost its latest data. Then the displayed save is the only copy of what the player wants.
    const bool wasServerResetToOlderSave = latestSave && latestSave->UpdatedAt < displayedSave.UpdatedAt;
    if (!hasServerOtherSave || wasServerResetToOlderSave) dialog->RestoreCloudSave();
    else if (latestSave) dialog->ShowNewerCloudSave(std::move(*latestSave));
    else ShowServerUnreachable();
}

// Shows the cloud save that has replaced the displayed one, so that the player can choose again.
void UICloudSaveConflict::ShowNewerCloudSave(CloudSave::DownloadedSave newerSave) {
    if (IsReadable(newerSave)) {
        ShowCloudSave(std::move(newerSave));
        ShowNotice("Cloud_Copy_Changed");
    } else {
        ShowToast("Cloud_Copy_Unreadable");
        Hide();  // the displayed cloud save does not exist on the server
    }
}

void UICloudSaveConflict::RestoreCloudSave() {
    const bool isRestored = CloudSave::RestoreFromCloud(cloud);
    if (isRestored) CloseAndReloadMenu();
    else ShowToast("Cannot_Load_Data");
}
