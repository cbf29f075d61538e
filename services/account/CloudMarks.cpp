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
    if (!Preferences::HasKey(BranchKey)) CloudMarks::StartBranch();
    return Preferences::GetText(BranchKey);
}
}  // namespace

namespace CloudMarks {
std::string CreateMark() {
    const std::string mark = GetBranch() + std::to_string(UnbiasedTime::UtcNow().ToUnixTime());
    Preferences::Set(LastCreatedKey, mark);
    // Saved before the upload starts, so that the device recognizes the mark even if the response is lost.
    Preferences::Flush();
    return mark;
}

std::string GetStoredMark() { return Preferences::GetText(StoredMarkKeys + Account::GetId()); }

void SetStoredMark(const std::string& account, const std::string& mark) {
    Preferences::Set(StoredMarkKeys + account, mark);
}

// If the mark belongs to this branch but is newer than the last mark created here, the profile was restored from a
// backup. The cloud save then contains changes that the profile lacks.
bool CanReplace(const std::string& mark) {
    bool isOwn = mark.starts_with(GetBranch()) && mark <= Preferences::GetText(LastCreatedKey);
    return mark.empty() || isOwn || mark == Preferences::GetText(DecidedKey);
}

void MarkAsDecided(const std::string& mark) { Preferences::Set(DecidedKey, mark); }

void StartBranch(const std::string& knownMark) {
    Preferences::Set(BranchKey, Keys::MakeRandomId(BranchBytes));
    MarkAsDecided(knownMark);
    Preferences::Flush();  // saved before the first upload that uses the new branch
}

void HandleAccountChange(bool isDifferentAccount) {
    if (isDifferentAccount && Preferences::GetText(LastLinkedAccountKey, Account::GetId()) != Account::GetId())
        StartBranch();
    Preferences::Set(LastLinkedAccountKey, Account::GetId());
}
}  // namespace CloudMarks
