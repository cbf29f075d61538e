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
    if (!Preferences::Has(BranchKey)) CloudMarks::BeginBranch();
    return Preferences::Text(BranchKey);
}
}  // namespace

namespace CloudMarks {
std::string New() {
    const std::string mark = Branch() + std::to_string(UnbiasedTime::UtcNow().ToUnixTime());
    Preferences::Set(LastKey, mark);
    Preferences::Flush();  // before the server has it
    return mark;
}

std::string Stored() { return Preferences::Text(StoredKeys + Account::Id()); }

void NoteStored(const std::string& account, const std::string& mark) { Preferences::Set(StoredKeys + account, mark); }

// Had somebody put back an old copy of the profile's folder, it would not know what the branch has stored since.
bool IsKnown(const std::string& mark) {
    bool isOwn = mark.starts_with(Branch()) && mark <= Preferences::Text(LastKey);
    return mark.empty() || isOwn || mark == Preferences::Text(DecidedKey);
}

void Decide(const std::string& mark) { Preferences::Set(DecidedKey, mark); }

void BeginBranch(const std::string& known) {
    Preferences::Set(BranchKey, Keys::Random(BranchBytes));
    Decide(known);
    Preferences::Flush();  // before any copy bears its name
}

void Enter(bool isOther) {
    if (isOther && Preferences::Text(LinkedKey, Account::Id()) != Account::Id()) BeginBranch();
    Preferences::Set(LinkedKey, Account::Id());
}
}  // namespace CloudMarks
