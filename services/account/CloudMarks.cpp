#include "services/account/CloudMarks.h"

#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "save/Search.h"
#include "server/Keys.h"
#include "services/account/Account.h"

namespace {
using Marks = StoredList<std::string>;

// The latest ones, the last of them last. However many copies are lost on their way, the confirmed ones stay known.
const std::string AllKeys = "cloud_save_marks/", ConfirmedKey = "confirmed";
std::string KeysOfAccount() { return AllKeys + Account::Id() + "/"; }
Marks Confirmed() { return Marks(KeysOfAccount() + ConfirmedKey); }
Marks Sent() { return Marks(KeysOfAccount() + "sent"); }
Marks Chosen() { return Marks(KeysOfAccount() + "chosen"); }
constexpr size_t MostKnown = 30, MarkBytes = 12;

void Note(const std::string& mark, const Marks& list) {
    std::vector<std::string> marks = list.Read();
    std::erase(marks, mark);
    marks.push_back(mark);
    if (marks.size() > MostKnown) marks.erase(marks.begin());
    list.Write(marks);
    Preferences::Flush();
}
}  // namespace

namespace CloudMarks {
std::string New() {
    std::string mark = Keys::Random(MarkBytes);
    Note(mark, Sent());
    return mark;
}

void Forget(const std::string& mark) {
    Sent().EraseIf([&](const std::string& known) { return known == mark; });
}

void Confirm(const std::string& mark) {
    if (mark.empty()) return;  // a server may have none
    Forget(mark);
    Note(mark, Confirmed());
}

void Choose(const std::string& mark) {
    if (!mark.empty() && !IsFromHere(mark)) Note(mark, Chosen());
}

bool IsFromHere(const std::string& mark) { return Holds(Confirmed().Read(), mark) || Holds(Sent().Read(), mark); }

bool HasStored() { return !Confirmed().Read().empty(); }

bool HasStoredAnywhere() {
    return std::ranges::any_of(Preferences::Keys(AllKeys),
                               [](const std::string& key) { return key.ends_with(ConfirmedKey); });
}

std::vector<std::string> Known() {
    std::vector<std::string> marks = Chosen().Read();
    for (const Marks& list : {Confirmed(), Sent()}) std::ranges::copy(list.Read(), std::back_inserter(marks));
    return marks;
}

void ForgetOtherAccounts() {
    for (const std::string& key : Preferences::Keys(AllKeys))
        if (!key.starts_with(KeysOfAccount())) Preferences::Delete(key);
}
}  // namespace CloudMarks
