#include "services/account/CloudMarks.h"

#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "save/Search.h"
#include "server/Keys.h"
#include "services/account/Account.h"

namespace {
const std::string AllKeys = "cloud_save_marks/", StoredKey = "stored", ConfirmedKey = "confirmed", ChosenKey = "chosen";
const std::string LastKey = "cloud_save_linked";  // the last linked account that was on this device
std::string KeysOfAccount() { return AllKeys + Account::Id() + "/"; }
std::string asked;
// Of those that were sent or taken the latest ones, the last of them last.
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
    if (!mark.empty()) Note(mark);  // a server may have none
    NoteStored(mark);
}

void Choose(const std::string& mark) {
    if (mark.empty()) return;
    Preferences::Set(KeysOfAccount() + ChosenKey, mark);
    NoteAsked(mark);
}

std::string Asked() { return asked; }
void NoteAsked(const std::string& mark) { asked = mark; }
void ForgetAsked() { asked.clear(); }

std::string Stored() { return Preferences::Text(KeysOfAccount() + StoredKey); }
void NoteStored(const std::string& mark) {
    Preferences::Set(KeysOfAccount() + StoredKey, mark);
    if (Holds(Latest().Read(), mark)) Preferences::Set(KeysOfAccount() + ConfirmedKey, mark);
}

// However many copies are lost on their way, the one that was confirmed last stays known, and the one that he chose
// last.
std::vector<std::string> Known() {
    std::vector<std::string> marks = Latest().Read();
    for (const std::string& key : {ConfirmedKey, ChosenKey})
        if (Preferences::Has(KeysOfAccount() + key)) AddOnce(marks, Preferences::Text(KeysOfAccount() + key));
    return marks;
}

void Enter(bool isOther) {
    bool mayAnotherHavePlayed = isOther && Preferences::Text(LastKey) != Account::Id();
    if (isOther) ForgetAsked();
    if (mayAnotherHavePlayed)
        for (const std::string& key : Preferences::Keys(KeysOfAccount())) Preferences::Delete(key);
    Preferences::Set(LastKey, Account::Id());
}

void ForgetOtherAccounts() {
    for (const std::string& key : Preferences::Keys(AllKeys))
        if (!key.starts_with(KeysOfAccount())) Preferences::Delete(key);
}
}  // namespace CloudMarks
