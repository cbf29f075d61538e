#include "services/account/CloudMarks.h"

#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "server/Keys.h"

namespace {
// The latest ones, the last of them last. However many copies are lost on their way, the confirmed ones stay known.
const StoredList<std::string> confirmed("cloud_save_marks"), sent("cloud_save_marks_sent");
constexpr size_t MostKnown = 30, MarkBytes = 12;

void Note(const std::string& mark, const StoredList<std::string>& list) {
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
    Note(mark, sent);
    return mark;
}

void Forget(const std::string& mark) {
    sent.EraseIf([&](const std::string& known) { return known == mark; });
}

void Confirm(const std::string& mark) {
    if (mark.empty()) return;  // a server may have none
    Forget(mark);
    Note(mark, confirmed);
}

std::vector<std::string> Known() {
    std::vector<std::string> marks = confirmed.Read();
    std::ranges::copy(sent.Read(), std::back_inserter(marks));
    return marks;
}

void BelongTo(const std::string& account) {
    constexpr const char* owner = "cloud_save_marks_of";
    if (Preferences::Text(owner) == account) return;  // as after signing out, which leads back to the same one
    confirmed.Write({});
    sent.Write({});
    Preferences::Set(owner, account);
}
}  // namespace CloudMarks
