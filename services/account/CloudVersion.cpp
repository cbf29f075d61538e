/*
 * Tracks which cloud copies this device knows, by a short list of marks and the last noted version
 * number, to decide whether a copy may be replaced. Fetching an unknown copy also sets a stored
 * flag, which blocks the replacement of any copy with a nonzero version until Stored, Settle or
 * Forget clears it.
 */
#include "services/account/CloudVersion.h"

#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "save/Search.h"
#include "save/storage/DamagedRecords.h"
#include "server/Keys.h"

namespace {
const std::string VersionKey = "cloud_save_version", UnsettledKey = "cloud_save_unsettled";
const StoredList<std::string> known("cloud_save_marks");  // the latest one last
constexpr size_t MostKnown = 30, MarkBytes = 12;

void Write(std::vector<std::string> marks) {
    // Dropping one mark is enough, because each caller adds at most one: a 31st mark pushes out
    // the first.
    if (marks.size() > MostKnown) marks.erase(marks.begin());
    known.Write(marks);
}

bool Knows(const CloudCopyVersion& copy) {
    std::vector<std::string> marks = known.Read();
    bool goesByVersion = copy.SaveMark.empty() || marks.empty();  // earlier versions of the game kept no marks
    return goesByVersion ? copy.SaveVersion == Preferences::Number(VersionKey) : Holds(marks, copy.SaveMark);
}

void Note(const CloudCopyVersion& copy) {
    Preferences::Set(VersionKey, copy.SaveVersion);
    if (copy.SaveMark.empty()) return;
    std::vector<std::string> marks = known.Read();
    std::erase(marks, copy.SaveMark);
    marks.push_back(copy.SaveMark);
    Write(marks);
}
}  // namespace

namespace CloudVersion {
std::string NewMark() {
    std::string mark = Keys::Random(MarkBytes);
    std::vector<std::string> marks = known.Read();
    // With marks A and B, a new mark C gives A, C, B. Note moves C to the end later.
    marks.insert(marks.empty() ? marks.end() : marks.end() - 1, mark);  // it may never arrive: the latest one stays so
    Write(marks);
    Preferences::Flush();
    return mark;
}

void Stored(const CloudCopyVersion& copy) {
    Note(copy);
    Settle();
}

void Fetched(const CloudCopyVersion& copy) {
    // Checked before Note, which would make the copy count as known.
    if (!Knows(copy)) Preferences::Set(UnsettledKey, 1);
    Note(copy);
    Preferences::Flush();
}

void Settle() {
    Preferences::Delete(UnsettledKey);
    Preferences::Flush();
}

void Forget() {
    Preferences::Delete(VersionKey);
    Preferences::Delete(UnsettledKey);
    known.Write({});
}

bool MayReplace(const CloudCopyVersion& copy) {
    if (copy.SaveVersion == 0) return true;
    // Knows alone is not enough, because Fetched has already noted even an unknown copy.
    return Knows(copy) && !Preferences::Has(UnsettledKey) && DamagedRecords::Names().empty();
}

bool IsLatest(const CloudCopyVersion& copy) {
    if (copy.SaveMark.empty()) return Knows(copy);
    std::vector<std::string> marks = known.Read();
    return !marks.empty() && marks.back() == copy.SaveMark;
}
}  // namespace CloudVersion
