#include "ui/settings/CloudCopyOffer.h"

#include "framework/UnbiasedTime.h"
#include "panels/dialogs/Tell.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"
#include "ui/settings/UICloudSaveConflict.h"
#include "ui/settings/Waits.h"

namespace {
// It can come up while the game starts or he fights: then the menu asks him later.
std::optional<CloudSave::StoredSave> found;
const Subscription heldUp = On::UploadHeldUp.Listen([](const CloudSave::StoredSave& copy) { found = copy; });

// Now, wherever he is in the menu.
Task<> Ask(std::function<void()> goesOn) {
    Hold spinner = ShowSpinner();
    co_await PendingUploads::UploadIfPending();
    const bool isFree = !CloudSave::HasUnresolvedConflict();
    if (!isFree && !CloudCopyOffer::IsDue()) found = co_await CloudSave::Download();
    spinner.Release();
    if (isFree) co_return goesOn();
    if (!found) co_return TellUnreachable();
    if (CloudCopyOffer::Open()) Tell("Choose_First");
}
}  // namespace

// He may have decided in the settings meanwhile. While he is in another account, it waits.
bool CloudCopyOffer::IsDue() { return found && found->Mark == CloudSave::GetConflictingMark(); }

bool CloudCopyOffer::Open() {
    return UICloudSaveConflict::Offer(*std::exchange(found, {}), UnbiasedTime::GetLastVisitTime());
}

bool CloudCopyOffer::ComesFirst(std::function<void()> goesOn) {
    if (!CloudSave::HasUnresolvedConflict()) return false;
    Ask(std::move(goesOn));
    return true;
}
