#include "ui/settings/CloudSaveOffer.h"

#include "framework/UnbiasedTime.h"
#include "panels/dialogs/ShowToast.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// The conflicting cloud save. It may be found during the start of the game or a battle. The menu then offers it later.
std::optional<CloudSave::StoredSave> conflictingSave;
const Subscription subscription =
    On::UploadHeldUp.Listen([](const CloudSave::StoredSave& save) { conflictingSave = save; });

// Opens the dialog immediately, on any screen of the menu.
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

// Ignores the cloud save if the player has already decided in the settings, and while the player uses another account.
bool CloudSaveOffer::IsDue() { return conflictingSave && conflictingSave->Mark == CloudSave::GetConflictingMark(); }

bool CloudSaveOffer::ShowOffer() {
    return UICloudSaveConflict::OpenWith(*std::exchange(conflictingSave, {}), UnbiasedTime::GetLastVisitTime());
}

bool CloudSaveOffer::AskBeforeGranting(std::function<void()> callback) {
    if (!CloudSave::HasUnresolvedConflict()) return false;
    OpenDialogOrContinue(std::move(callback));
    return true;
}
