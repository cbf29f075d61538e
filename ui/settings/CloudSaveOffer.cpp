#include "ui/settings/CloudSaveOffer.h"

#include "framework/UnbiasedTime.h"
#include "panels/dialogs/ShowToast.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// A cloud save that conflicts with the saved game on this device. Stored until the menu can offer it to the player.
std::optional<CloudSave::DownloadedSave> conflictingSave;
const Subscription subscription =
    On::UploadHeldUp.Listen([](const CloudSave::DownloadedSave& save) { conflictingSave = save; });

// Opens the dialog in which the player chooses a save, with a hint that this choice has to come first.
void OpenDialogWithHint() {
    const bool wasDownloaded = conflictingSave.has_value();
    if (!wasDownloaded) {
        ShowServerUnreachable();
        return;
    }
    const bool isDialogOpen = CloudSaveOffer::OpenConflictDialog();
    if (isDialogOpen) ShowToast("Choose_First");
}

// Calls `onResolved` if the conflict has been resolved. Otherwise, opens the dialog in which the player chooses a save.
Task<> OpenDialogOrContinue(std::function<void()> onResolved) {
    Hold spinner = ShowSpinner();
    co_await PendingUploads::UploadIfPending();  // detects whether the conflict still exists
    if (CloudSave::HasUnresolvedConflict()) {
        if (!CloudSaveOffer::HasConflictingSave()) conflictingSave = co_await CloudSave::Download();
        spinner.Release();
        OpenDialogWithHint();
    } else {
        spinner.Release();
        onResolved();
    }
}
}  // namespace

// Returns false if the player has already chosen a save in the settings, or if the player uses another account.
bool CloudSaveOffer::HasConflictingSave() {
    return conflictingSave && conflictingSave->RevisionId == CloudSave::GetConflictingRevisionId();
}

bool CloudSaveOffer::OpenConflictDialog() {
    const CloudSave::DownloadedSave cloudSave = conflictingSave.value();
    conflictingSave.reset();
    return UICloudSaveConflict::OpenDialog(cloudSave, UnbiasedTime::GetLastVisitTime());
}

bool CloudSaveOffer::AskToResolveConflict(std::function<void()> onResolved) {
    if (!CloudSave::HasUnresolvedConflict()) return false;
    OpenDialogOrContinue(std::move(onResolved));
    return true;
}
