/*
 * Runs the two cloud transfers as coroutines that sign in, contact the server and then report the
 * outcome. An upload starts in UploadWith; if the server needs consent, the player's yes starts
 * UploadWith again with ForceUpload, including a new sign-in and spinner. A download overwrites
 * nothing by itself: it only passes the save to the conflict dialog, where the player decides.
 */
#include "ui/settings/CloudTransfer.h"

#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "services/account/Account.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// Shows a message. If the server has lost the account, shows this more important news instead, but only once.
void ShowResultOrLostAccount(const char* translationKey) {
    const bool wasAccountLost = Account::ClearLostAccountMessage();
    ShowNotice(wasAccountLost ? "Account_Lost" : translationKey);
}

void AskToReplaceCloudSave(std::function<void()> replaceCloudSave) {
    const bool isInMenu = GetMenuScene() != nullptr;  // the player may have left the menu during the upload
    // Outside the menu the question is dropped, so nothing is replaced and no cooldown starts.
    if (isInMenu) GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Replace_Cloud_Copy", replaceCloudSave);
}

// `upload` is CloudSave::Upload or CloudSave::ForceUpload.
Task<> UploadWith(Task<CloudSave::UploadResult> (*upload)(), std::function<void()> onUploaded) {
    ScopedHold spinner = ShowSpinner();
    if (!co_await Account::EnsureSignedIn()) {
        ShowServerUnreachable();
        co_return;
    }
    switch (co_await upload()) {
        case CloudSave::UploadResult::Done:
            // Must come before onUploaded, because CloudSection redraws there and picks the gray
            // button from this time.
            CloudSave::SaveManualUploadTime();  // starts the cooldown
            onUploaded();
            ShowResultOrLostAccount("Save_Data_Successfully");
            break;
        case CloudSave::UploadResult::NeedsConsent:
            // Captures a copy, because this coroutine ends without waiting for the answer.
            AskToReplaceCloudSave([onUploaded] { UploadWith(CloudSave::ForceUpload, onUploaded); });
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
}  // namespace

Task<> CloudTransfer::Upload(std::function<void()> onUploaded) {
    return UploadWith(CloudSave::Upload, std::move(onUploaded));
}

Task<> CloudTransfer::DownloadAndCompare() {
    ScopedHold spinner = ShowSpinner();
    if (!co_await Account::EnsureSignedIn()) {
        ShowServerUnreachable();
        co_return;
    }
    auto cloudSave = co_await CloudSave::Download();
    const DateTime lastPlayedTime = UnbiasedTime::UtcNow();  // the player is playing now
    // OpenDialog reports an unreadable save itself and does nothing outside the menu, so its
    // result is not needed here.
    if (cloudSave) UICloudSaveConflict::OpenDialog(std::move(*cloudSave), lastPlayedTime);
    else ShowResultOrLostAccount("Cannot_Load_Data");
}
