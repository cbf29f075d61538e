#include "ui/settings/CloudSaveOffer.h"

#include "framework/UnbiasedTime.h"
#include "panels/dialogs/ShowToast.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/CloudSaveWaits.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
// It can come up while the game starts or he fights: then the menu asks him later.
std::optional<CloudSave::StoredSave> found;
const Subscription heldUp = On::UploadHeldUp.Listen([](const CloudSave::StoredSave& copy) { found = copy; });

// Now, wherever he is in the menu.
Task<> Ask(std::function<void()> goesOn) {
    Hold spinner = ShowSpinner();
    co_await PendingUploads::UploadIfPending();
    const bool isFree = !CloudSave::HasUnresolvedConflict();
    if (!isFree && !CloudSaveOffer::IsDue()) found = co_await CloudSave::Download();
    spinner.Release();
    if (isFree) co_return goesOn();
    if (!found) co_return ShowServerUnreachable();
    if (CloudSaveOffer::ShowOffer()) ShowToast("Choose_First");
}
}  // namespace

// He may have decided in the settings meanwhile. While he is in another account, it waits.
bool CloudSaveOffer::IsDue() { return found && found->Mark == CloudSave::GetConflictingMark(); }

bool CloudSaveOffer::ShowOffer() {
    return UICloudSaveConflict::OpenWith(*std::exchange(found, {}), UnbiasedTime::GetLastVisitTime());
}

bool CloudSaveOffer::AskBeforeGranting(std::function<void()> callback) {
    if (!CloudSave::HasUnresolvedConflict()) return false;
    Ask(std::move(callback));
    return true;
}
