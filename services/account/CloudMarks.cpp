#include "services/account/CloudMarks.h"

#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "server/Keys.h"

namespace {
const StoredList<std::string> known("cloud_save_marks");  // the latest one last
constexpr size_t MostKnown = 30, MarkBytes = 12;
}  // namespace

namespace CloudMarks {
std::string New() {
    std::string mark = Keys::Random(MarkBytes);
    Add(mark);
    return mark;
}

void Add(const std::string& mark) {
    if (mark.empty()) return;  // a server may have none
    std::vector<std::string> marks = known.Read();
    std::erase(marks, mark);
    marks.push_back(mark);
    if (marks.size() > MostKnown) marks.erase(marks.begin());
    known.Write(marks);
    Preferences::Flush();
}

std::vector<std::string> Known() { return known.Read(); }

void BelongTo(const std::string& account) {
    constexpr const char* owner = "cloud_save_marks_of";
    if (Preferences::Text(owner) == account) return;  // as after signing out, which leads back to the same one
    known.Write({});
    Preferences::Set(owner, account);
}
}  // namespace CloudMarks
