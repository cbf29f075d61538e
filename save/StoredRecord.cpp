/*
 * Compares a stored value with what was parsed from it, to tell whether anything survived.
 * HasParsedAnyEntry() and its two helpers call each other down through nested maps and lists to
 * single values, and one match is enough.
 */
#include "save/StoredRecord.h"

namespace {
bool HasValidMember(const Value::Map& storedMembers, const Value& parsedMap) {
    return std::ranges::any_of(storedMembers, [&parsedMap](const auto& storedMember) {
        const auto& [name, storedValue] = storedMember;
        const Value* parsedValue = parsedMap.FindMember(name);
        return parsedValue && HasParsedAnyEntry(storedValue, *parsedValue);
    });
}

bool HasValidElement(const Value::List& storedElements, const Value::List& parsedElements) {
    // Compares all pairs, so positions do not matter: stored [x, 5] matches parsed [5] through its
    // second element.
    for (const Value& storedElement : storedElements)
        for (const Value& parsedElement : parsedElements)
            if (HasParsedAnyEntry(storedElement, parsedElement)) return true;
    return false;
}
}  // namespace

bool HasParsedAnyEntry(const Value& storedContainer, const Value& parsedContainer) {
    if (const Value::Map* storedMembers = storedContainer.AsMap())
        return storedMembers->empty() || HasValidMember(*storedMembers, parsedContainer);
    if (const Value::List* storedElements = storedContainer.AsList()) {
        const Value::List* parsedElements = parsedContainer.AsList();
        return storedElements->empty() || (parsedElements && HasValidElement(*storedElements, *parsedElements));
    }
    return storedContainer.ToText() == parsedContainer.ToText();
}
