#include "ui/settings/CloudSaveOffer.h"

#include "framework/UnbiasedTime.h"
#include "panels/dialogs/ShowToast.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// A cloud save that conflicts with the saved game on this device. Stored until the menu can offer it to the player.
std::optional<CloudSave::StoredSave> conflictingSave;
const Subscription subscription =
    On::UploadHeldUp.Listen([](const CloudSave::StoredSave& save) { conflictingSave = save; });

// Calls `onResolved` if the conflict has been resolved. Otherwise, opens the dialog in which the player chooses a save.
Task<> OpenDialogOrContinue(std::function<void()> onResolved) {
    Hold spinner = ShowSpinner();
    co_await PendingUploads::UploadIfPending();
    const bool isResolved = !CloudSave::HasUnresolvedConflict();
    if (!isResolved && !CloudSaveOffer::IsDue()) conflictingSave = co_await CloudSave::Download();
    spinner.Release();
    if (isResolved) co_return onResolved();
    if (!conflictingSave) co_return ShowServerUnreachable();
    if (CloudSaveOffer::ShowOffer()) ShowToast("Choose_First");
}
}  // namespace

// Returns false if the player has already chosen a save in the settings, or if the player uses another account.
bool CloudSaveOffer::IsDue() { return conflictingSave && conflictingSave->Mark == CloudSave::GetConflictingMark(); }

bool CloudSaveOffer::ShowOffer() {
    return UICloudSaveConflict::OpenWith(*std::exchange(conflictingSave, {}), UnbiasedTime::GetLastVisitTime());
}

bool CloudSaveOffer::AskBeforeGranting(std::function<void()> callback) {
    if (!CloudSave::HasUnresolvedConflict()) return false;
    OpenDialogOrContinue(std::move(callback));
    return true;
}
