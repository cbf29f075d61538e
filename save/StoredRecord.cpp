#include "save/StoredRecord.h"

bool IsReadCompletely(const Value& stored, const Value& read) {
    if (auto* members = stored.AsMap()) {
        auto isMemberRead = [&read](const auto& member) {
            const Value* readMember = read.Find(member.first);
            return readMember && IsReadCompletely(member.second, *readMember);
        };
        return members->empty() || std::ranges::any_of(*members, isMemberRead);
    }
    if (auto* entries = stored.AsList()) {
        auto isEntryRead = [&read](const Value& entry) {
            auto isSame = [&entry](const Value& readEntry) { return IsReadCompletely(entry, readEntry); };
            return read.AsList() && std::ranges::any_of(*read.AsList(), isSame);
        };
        return entries->empty() || std::ranges::any_of(*entries, isEntryRead);
    }
    return stored.ToText() == read.ToText();
}
