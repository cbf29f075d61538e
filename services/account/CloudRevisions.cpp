#include "services/account/CloudRevisions.h"

#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "server/Keys.h"
#include "services/account/Account.h"

namespace {
const std::string BranchKey = "CloudSave/Branch", LastCreatedKey = "CloudSave/Last", DecidedKey = "CloudSave/Decided";
const std::string LastLinkedAccountKey = "CloudSave/Linked";  // the linked account that was last used on this device
const std::string CloudRevisionKeys = "CloudSave/Stored/";    // prefix of the keys; the account's ID follows
constexpr size_t BranchBytes = 6;

std::string GetBranch() {
    if (!Preferences::HasKey(BranchKey)) CloudRevisions::StartNewRevisionHistory();
    return Preferences::GetText(BranchKey);
}
}  // namespace

namespace CloudRevisions {
std::string CreateRevisionId() {
    const std::string revisionId = GetBranch() + std::to_string(UnbiasedTime::UtcNow().ToUnixTime());
    Preferences::Set(LastCreatedKey, revisionId);
    // Saved before the upload starts, so that the device recognizes the revision ID even if the response is lost.
    Preferences::Flush();
    return revisionId;
}

std::string GetCloudRevisionId() { return Preferences::GetText(CloudRevisionKeys + Account::GetId()); }

void SetCloudRevisionId(const std::string& accountId, const std::string& revisionId) {
    Preferences::Set(CloudRevisionKeys + accountId, revisionId);
}

bool IsCloudSaveKnown() {
    const std::string revisionId = GetCloudRevisionId();
    const bool isFromThisBranch = revisionId.starts_with(GetBranch());
    // False if the player has restored an old backup of the profile. Then the cloud save contains later changes.
    const bool isKnownUpload = revisionId <= Preferences::GetText(LastCreatedKey);
    const bool hasPlayerDecided = revisionId == Preferences::GetText(DecidedKey);
    return revisionId.empty() || (isFromThisBranch && isKnownUpload) || hasPlayerDecided;
}

void MarkConflictAsResolved(const std::string& revisionId) { Preferences::Set(DecidedKey, revisionId); }

void StartNewRevisionHistory(const std::string& replaceableRevisionId) {
    Preferences::Set(BranchKey, Keys::MakeRandomId(BranchBytes));
    MarkConflictAsResolved(replaceableRevisionId);
    Preferences::Flush();  // saved before the first upload that uses the new branch
}

void HandleSignInToLinkedAccount(bool hasSwitchedAccount) {
    const std::string accountId = Account::GetId();
    const std::string lastLinkedAccountId = Preferences::GetText(LastLinkedAccountKey, accountId);
    if (hasSwitchedAccount && lastLinkedAccountId != accountId) StartNewRevisionHistory();
    Preferences::Set(LastLinkedAccountKey, accountId);
}
}  // namespace CloudRevisions
