#include "save/StoredRecord.h"

bool HasValidEntries(const Value& storedContainer, const Value& parsedContainer) {
    if (auto* members = storedContainer.AsMap()) {
        auto isMemberRead = [&parsedContainer](const auto& member) {
            const Value* readMember = parsedContainer.FindMember(member.first);
            return readMember && HasValidEntries(member.second, *readMember);
        };
        return members->empty() || std::ranges::any_of(*members, isMemberRead);
    }
    if (auto* entries = storedContainer.AsList()) {
        auto isEntryRead = [&parsedContainer](const Value& entry) {
            auto isSame = [&entry](const Value& readEntry) { return HasValidEntries(entry, readEntry); };
            return parsedContainer.AsList() && std::ranges::any_of(*parsedContainer.AsList(), isSame);
        };
        return entries->empty() || std::ranges::any_of(*entries, isEntryRead);
    }
    return storedContainer.ToText() == parsedContainer.ToText();
}
