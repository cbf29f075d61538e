#include "services/account/CloudMarks.h"

#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "server/Keys.h"
#include "services/account/Account.h"

namespace {
const std::string AllKeys = "cloud_save_marks/", StoredKey = "stored";
std::string KeysOfAccount() { return AllKeys + Account::Id() + "/"; }
// The latest ones, the last of them last.
StoredList<std::string> Latest() { return StoredList<std::string>(KeysOfAccount() + "known"); }
constexpr size_t MostKnown = 30, MarkBytes = 12;

void Note(const std::string& mark) {
    std::vector<std::string> marks = Latest().Read();
    std::erase(marks, mark);
    marks.push_back(mark);
    if (marks.size() > MostKnown) marks.erase(marks.begin());
    Latest().Write(marks);
    Preferences::Flush();
}
}  // namespace

namespace CloudMarks {
std::string New() {
    std::string mark = Keys::Random(MarkBytes);
    Note(mark);
    return mark;
}

void Forget(const std::string& mark) {
    Latest().EraseIf([&](const std::string& known) { return known == mark; });
}

void Confirm(const std::string& mark) {
    if (mark.empty()) return;  // a server may have none
    Preferences::Set(KeysOfAccount() + StoredKey, mark);
    Note(mark);
}

void Choose(const std::string& mark) {
    if (!mark.empty()) Note(mark);
}

bool HasStored() { return Preferences::Has(KeysOfAccount() + StoredKey); }

bool HasStoredAnywhere() {
    return std::ranges::any_of(Preferences::Keys(AllKeys),
                               [](const std::string& key) { return key.ends_with(StoredKey); });
}

// However many copies are lost on their way, the one that was stored last stays known.
std::vector<std::string> Known() {
    std::vector<std::string> marks = Latest().Read();
    if (HasStored()) marks.push_back(Preferences::Text(KeysOfAccount() + StoredKey));
    return marks;
}

void ForgetOtherAccounts() {
    for (const std::string& key : Preferences::Keys(AllKeys))
        if (!key.starts_with(KeysOfAccount())) Preferences::Delete(key);
}
}  // namespace CloudMarks
