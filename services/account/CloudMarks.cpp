#include "services/account/CloudMarks.h"

#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "server/Keys.h"
#include "services/account/Account.h"

namespace {
const std::string BranchKey = "CloudSave/Branch", LastCreatedKey = "CloudSave/Last", DecidedKey = "CloudSave/Decided";
const std::string LastLinkedAccountKey = "CloudSave/Linked";  // the linked account that was last used on this device
const std::string StoredMarkKeys = "CloudSave/Stored/";       // prefix of the keys; the account's ID follows
constexpr size_t BranchBytes = 6;

std::string GetBranch() {
    if (!Preferences::HasKey(BranchKey)) CloudMarks::StartRevisionBranch();
    return Preferences::GetText(BranchKey);
}
}  // namespace

namespace CloudMarks {
std::string CreateRevisionId() {
    const std::string revisionId = GetBranch() + std::to_string(UnbiasedTime::UtcNow().ToUnixTime());
    Preferences::Set(LastCreatedKey, revisionId);
    // Saved before the upload starts, so that the device recognizes the mark even if the response is lost.
    Preferences::Flush();
    return revisionId;
}

std::string GetCloudRevisionId() { return Preferences::GetText(StoredMarkKeys + Account::GetId()); }

void SetCloudRevisionId(const std::string& accountId, const std::string& revisionId) {
    Preferences::Set(StoredMarkKeys + accountId, revisionId);
}

// If the mark belongs to this branch but is newer than the last mark created here, the profile was restored from a
// backup. The cloud save then contains changes that the profile lacks.
bool CanReplaceCloudSave(const std::string& revisionId) {
    const bool isFromThisProfile =
        revisionId.starts_with(GetBranch()) && revisionId <= Preferences::GetText(LastCreatedKey);
    const bool hasPlayerDecided = revisionId == Preferences::GetText(DecidedKey);
    return revisionId.empty() || isFromThisProfile || hasPlayerDecided;
}

void MarkConflictAsResolved(const std::string& revisionId) { Preferences::Set(DecidedKey, revisionId); }

void StartRevisionBranch(const std::string& knownRevisionId) {
    Preferences::Set(BranchKey, Keys::MakeRandomId(BranchBytes));
    MarkConflictAsResolved(knownRevisionId);
    Preferences::Flush();  // saved before the first upload that uses the new branch
}

void HandleAccountChange(bool isDifferentAccount) {
    const std::string accountId = Account::GetId();
    const std::string lastLinkedAccountId = Preferences::GetText(LastLinkedAccountKey, accountId);
    if (isDifferentAccount && lastLinkedAccountId != accountId) StartRevisionBranch();
    Preferences::Set(LastLinkedAccountKey, accountId);
}
}  // namespace CloudMarks
