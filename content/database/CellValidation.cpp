// Checks that the texts in the content tables are valid. Each column has a type:
//
//     int, text, date …        a simple value; see `simpleTypes`
//     loot, range, mission …   a text with several parts, such as "Currency;Coin;1000"; see CellParts.cpp
//     MonsterRarity …          the name of an enumeration; the text is the name of a member
#include "content/database/CellValidation.h"

#include <algorithm>
#include <map>

#include "content/database/CellParts.h"

namespace {
CellError GetErrorUnless(bool isValid, const std::string& error) { return isValid ? CellError() : error; }

template <class T>
CellError CheckNumber(const std::string& text) {
    T number{};
    return GetErrorUnless(ReadValue(Value(text), number), "is no " + GetValueType<T>().Name);
}

const std::map<std::string, CellValidator> simpleTypes = {
    {"int", CheckNumber<int>},
    {"long", CheckNumber<int64_t>},
    {"float", CheckNumber<float>},
    {"double", CheckNumber<double>},
    {"text", [](const std::string& t) { return GetErrorUnless(!t.empty(), "is no text"); }},
    {"flag", [](const std::string& t) { return GetErrorUnless(t == "0" || t == "1", "must be 0 or 1"); }},
    {"yes", [](const std::string& t) { return GetErrorUnless(t == "TRUE" || t.empty(), "must be TRUE or empty"); }},
    {"date", [](const std::string& t) { return GetErrorUnless(!ConvertToIsoDate(t).empty(), "is no date"); }},
};

// Returns the check for a type that is no enumeration, or nullptr if there is none.
CellValidator FindValidator(const std::string& columnType) {
    const auto simpleType = simpleTypes.find(columnType);
    return simpleType != simpleTypes.end() ? simpleType->second : FindPartsValidator(columnType);
}

CellError CheckEnumMember(const EnumNames& enumeration, const std::string& columnType, const std::string& text) {
    auto isText = [&](const EnumNames::EnumMember& member) { return text == FormatEnumMember(member, columnType); };
    return GetErrorUnless(std::ranges::any_of(enumeration.Members(), isText), "is no " + columnType);
}
}  // namespace

std::optional<std::string> FindCellError(const std::string& columnType, const std::string& cellText) {
    CellError error;
    if (const CellValidator check = FindValidator(columnType)) error = check(cellText);
    else if (const EnumNames* enumeration = FindEnumeration(columnType))
        error = CheckEnumMember(*enumeration, columnType, cellText);
    else return "the schema contains an unknown type: \"" + columnType + "\"";
    if (!error) return {};
    return "\"" + cellText + "\" " + *error;
}
