#include "ui/settings/CloudSaveOffer.h"

#include "framework/UnbiasedTime.h"
#include "panels/dialogs/ShowToast.h"
#include "services/account/CloudRevisions.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// A cloud save that conflicts with the saved game on this device. Stored until the menu can offer it to the player.
std::optional<CloudSave::DownloadedSave> conflictingSave;
const Subscription subscription =
    On::UploadHeldUp.Listen([](const CloudSave::DownloadedSave& save) { conflictingSave = save; });

// Opens the dialog in which the player chooses a save. A toast explains that the player has to choose before they can
// receive goods.
void OpenDialogAndExplain() {
    const bool wasDownloaded = conflictingSave.has_value();
    if (!wasDownloaded) {
        ShowServerUnreachable();
        return;
    }
    const bool isDialogOpen = CloudSaveOffer::OpenConflictDialog();
    if (isDialogOpen) ShowNotice("Choose_First");
}

// Calls `retry` if the conflict no longer exists. Otherwise, opens the dialog in which the player chooses a save. This
// choice reloads the menu, so the player then has to repeat the interrupted action, such as a purchase.
Task<> OpenDialogOrRetry(std::function<void()> retry) {
    ScopedHold spinner = ShowSpinner();
    co_await PendingUploads::SyncWithCloud();  // detects whether the conflict still exists
    const bool stillHasConflict = CloudSave::HasUnresolvedConflict();
    if (stillHasConflict && !CloudSaveOffer::HasDownloadedSave()) conflictingSave = co_await CloudSave::Download();
    spinner.Release();
    if (stillHasConflict) OpenDialogAndExplain();
    else retry();
}
}  // namespace

// Whether the downloaded cloud save still conflicts with the saved game on this device. The revision IDs differ after
// the player has chosen a save in the settings or has changed the account.
bool CloudSaveOffer::HasDownloadedSave() {
    const bool isOnServer = conflictingSave && conflictingSave->RevisionId == CloudRevisions::GetCloudRevisionId();
    return isOnServer && CloudSave::NeedsConsentToUpload();
}

bool CloudSaveOffer::OpenConflictDialog() {
    const CloudSave::DownloadedSave cloudSave = conflictingSave.value();
    conflictingSave.reset();
    return UICloudSaveConflict::OpenDialog(cloudSave, UnbiasedTime::GetLastVisitTime());
}

bool CloudSaveOffer::AskToResolveSaveConflict(std::function<void()> retryIfResolved) {
    if (!CloudSave::HasUnresolvedConflict()) return false;
    OpenDialogOrRetry(std::move(retryIfResolved));
    return true;
}
