#include "services/account/CloudMarks.h"

#include "engine/device/Preferences.h"
#include "framework/UnbiasedTime.h"
#include "server/Keys.h"
#include "services/account/Account.h"

namespace {
const std::string BranchKey = "CloudSave/Branch", LastKey = "CloudSave/Last", DecidedKey = "CloudSave/Decided";
const std::string LinkedKey = "CloudSave/Linked";    // the last linked account that was on this device
const std::string StoredKeys = "CloudSave/Stored/";  // by account
constexpr size_t BranchBytes = 6;

std::string Branch() {
    if (!Preferences::HasKey(BranchKey)) CloudMarks::StartBranch();
    return Preferences::GetText(BranchKey);
}
}  // namespace

namespace CloudMarks {
std::string CreateMark() {
    const std::string mark = Branch() + std::to_string(UnbiasedTime::UtcNow().ToUnixTime());
    Preferences::Set(LastKey, mark);
    Preferences::Flush();  // before the server has it
    return mark;
}

std::string GetStoredMark() { return Preferences::GetText(StoredKeys + Account::GetId()); }

void SetStoredMark(const std::string& account, const std::string& mark) {
    Preferences::Set(StoredKeys + account, mark);
}

// Had somebody put back an old copy of the profile's folder, it would not know what the branch has stored since.
bool CanReplace(const std::string& mark) {
    bool isOwn = mark.starts_with(Branch()) && mark <= Preferences::GetText(LastKey);
    return mark.empty() || isOwn || mark == Preferences::GetText(DecidedKey);
}

void MarkAsDecided(const std::string& mark) { Preferences::Set(DecidedKey, mark); }

void StartBranch(const std::string& knownMark) {
    Preferences::Set(BranchKey, Keys::MakeRandomId(BranchBytes));
    MarkAsDecided(knownMark);
    Preferences::Flush();  // before any copy bears its name
}

void HandleAccountChange(bool isDifferentAccount) {
    if (isDifferentAccount && Preferences::GetText(LinkedKey, Account::GetId()) != Account::GetId()) StartBranch();
    Preferences::Set(LinkedKey, Account::GetId());
}
}  // namespace CloudMarks
