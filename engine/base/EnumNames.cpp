// The names of enumeration members at run time. The macro ENUM passes the text of the declaration, such as
// "None = -1, Silver, Royal". So the names are always up to date.
#include <stdexcept>

#include "engine/base/Fields.h"
#include "engine/base/ParseNumber.h"

namespace {
std::map<std::string, const EnumNames*>& GetEnumerations() {
    // Created on the first call, because enumerations register themselves during static
    // initialization, whose order across files is undefined.
    static std::map<std::string, const EnumNames*> all;
    return all;
}
}  // namespace

// Numbers the members as the compiler does: "None = -1, Silver, Royal" gives -1, 0 and 1.
EnumNames::EnumNames(const char* enumName, const char* memberDeclarations) : type(enumName) {
    GetEnumerations().emplace(enumName, this);
    int nextValue = 0;
    for (const std::string& declaration : Split(memberDeclarations, ',')) {
        const bool followsTrailingComma = declaration.empty();
        if (followsTrailingComma) break;
        const std::vector<std::string> nameAndValue = Split(declaration, '=');
        const bool hasExplicitValue = nameAndValue.size() > 1;
        // Throws std::bad_optional_access if ParseNumber() cannot read the explicit value.
        if (hasExplicitValue) nextValue = ParseNumber<int>(nameAndValue[1]).value();
        members.push_back({.Name = nameAndValue[0], .Value = nextValue});
        nextValue++;
    }
}

const EnumNames* EnumNames::Find(const std::string& enumName) {
    auto found = GetEnumerations().find(enumName);
    return found == GetEnumerations().end() ? nullptr : found->second;
}

// Checks all members before adding, so a conflict leaves the list unchanged. MEMBER calls this
// during static initialization, where the uncaught exception terminates the program.
void EnumNames::Add(const EnumMember& member) {
    for (auto& m : members)
        if (m.Name == member.Name || m.Value == member.Value)
            throw std::logic_error(type + "::" + member.Name + " conflicts with " + m.Name + " = " +
                                   std::to_string(m.Value));
    members.push_back(member);
}

bool EnumNames::ContainsValue(int value) const { return std::ranges::count(members, value, &EnumMember::Value) > 0; }

std::string EnumNames::GetName(int value) const {
    for (auto& m : members)
        if (m.Value == value) return m.Name;
    return std::to_string(value);
}

// Names take precedence. A number is accepted even if no member has it, so the text that GetName()
// returns for an unknown value can be read back.
std::optional<int> EnumNames::ParseMember(std::string_view text) const {
    for (auto& m : members)
        if (m.Name == text) return m.Value;
    return ParseNumber<int>(text);
}
