#include "services/account/UploadConflict.h"

#include "save/storage/DamagedRecords.h"
#include "services/account/Account.h"
#include "services/account/CloudRevisions.h"
#include "services/account/CloudSave.h"
#include "services/account/PendingUploads.h"

namespace {
// Revision ID of the cloud save that the player was last asked about.
std::string lastAskedRevisionId;

// Guests without important changes have nothing to lose, so the game does not ask them.
bool CanLoseProgress() {
    const bool hasLinkedAccount = !Account::GetLinkedAccountId().empty();
    return hasLinkedAccount || DamagedRecords::HasLostSavedData() || PendingUploads::IsUploadPending();
}
}  // namespace

Task<bool> UploadConflict::AskPlayerIfNecessary() {
    const std::string revisionId = CloudRevisions::GetCloudRevisionId();
    if (!CanLoseProgress() || revisionId == lastAskedRevisionId) co_return true;
    lastAskedRevisionId = revisionId;  // before the download, so that no other call asks at the same time
    const std::optional<CloudSave::DownloadedSave> cloudSave = co_await CloudSave::Download();
    if (!cloudSave) {
        AllowRepeatedQuestion();
        co_return false;
    }
    On::UploadHeldUp.Post(*cloudSave);  // opens the dialog
    co_return true;
}

void UploadConflict::AllowRepeatedQuestion() { lastAskedRevisionId.clear(); }
