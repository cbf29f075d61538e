#include "ui/settings/CloudCopyOffer.h"

#include "framework/UnbiasedTime.h"
#include "panels/dialogs/Tell.h"
#include "services/account/CloudMarks.h"
#include "ui/settings/UICloudSaveConflict.h"
#include "ui/settings/Waits.h"

namespace {
// It can come up while the game starts or he fights: then the menu asks him later.
std::optional<CloudSave::Stored> found;
const Subscription heldUp = On::UploadHeldUp.Listen([](const CloudSave::Stored& copy) { found = copy; });

// Now, wherever he is in the menu.
Task<> Ask(std::function<void()> goesOn) {
    Hold spinner = ShowSpinner();
    bool isAnswered = co_await CloudSave::MakeWay(true) != CloudSave::UploadEnd::Failed;
    spinner.Release();
    if (!isAnswered) co_return TellUnreachable();
    if (!CloudCopyOffer::IsDue()) co_return goesOn();
    if (CloudCopyOffer::Open()) Tell("Choose_First");
}
}  // namespace

// He may have decided in the settings meanwhile. While he is in another account, it waits.
bool CloudCopyOffer::IsDue() {
    return found && found->Mark == CloudSave::InTheWay() && found->Mark != CloudMarks::Asked();
}

bool CloudCopyOffer::Open() {
    bool isRead = UICloudSaveConflict::Offer(std::move(*found), UnbiasedTime::LastUsed());
    found.reset();
    return isRead;
}

bool CloudCopyOffer::ComesFirst(std::function<void()> goesOn) {
    if (!CloudSave::HasToChoose()) return false;
    Ask(std::move(goesOn));
    return true;
}
