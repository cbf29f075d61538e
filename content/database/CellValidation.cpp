// Checks that the texts in the content tables are valid. Each column has a type, and `validators` lists the check for
// each type. All checks return an empty string for a valid text, or else the end of a sentence, such as "is no int".
#include "content/database/CellValidation.h"

#include "content/Range.h"
#include "content/Receive.h"
#include "content/Stats.h"
#include "content/battle/Zone.h"
#include "content/database/Schema.h"
#include "content/progression/Equipment.h"
#include "content/store/IdleReward.h"

namespace {
using CellValidator = std::string (*)(const std::string& text);

template <class T>
std::string ValidateValue(const std::string& text) {
    T parsed{};
    return ReadValue(Value(text), parsed) ? "" : "is no " + GetValueType<T>().Name;
}

// Whether the number in the text is an ID, where -1 means any piece of equipment, hero or pet. In other texts, the
// number is an amount.
bool ContainsId(const std::string& text) {
    return text.starts_with("Equipment") || text.starts_with("Hero") || text.starts_with("Pet");
}
// Rejects negative amounts, which would reduce the player's possessions.
std::string ValidateAmounts(const std::string& text) {
    const bool isNegative = text.find(";-") != text.npos || text.find(",-") != text.npos;  // as in "Currency;Coin;-5"
    return isNegative && !ContainsId(text) ? "is negative" : "";
}

// Whether the value is a member of its enumeration. The parser also accepts numbers that are not members. The "name" of
// such a value is the number.
template <NamedEnum E>
bool IsMember(E value) {
    return GetEnumName(value) != std::to_string(int(value));
}

// Whether all names in the text were known. Most types of cells contain at most one name, which is parsed as `Type`.
template <class T>
bool HasOnlyKnownNames(const T& parsed) {
    if constexpr (requires { IsMember(parsed.Type); }) return IsMember(parsed.Type);
    else return true;
}
template <>
bool HasOnlyKnownNames(const LootData& loot) {
    if (auto* currency = loot.AsCurrency()) return IsMember(currency->Type);
    if (auto* piece = loot.AsEquipment()) return IsMember(piece->Rarity);
    if (auto* fragment = loot.AsFragment()) return fragment->Random || IsMember(fragment->Type);
    return IsMember(loot.Type);
}

// Rejects texts that the parser accepts but misreads. A valid text stays the same when it is parsed and converted back.
template <class T>
std::string ValidateText(const std::string& text) {
    T parsed;
    if (!FromText(text, parsed)) return "cannot be read";
    std::string printed = ToText(parsed);
    if (printed != text) return "would be read as \"" + printed + "\"";
    return HasOnlyKnownNames(parsed) ? ValidateAmounts(text) : "has a number where a name belongs";
}

std::string GetErrorUnless(bool isValid, const std::string& expected) { return isValid ? "" : "is no " + expected; }

std::string ValidateReward(const std::string& text) {
    const bool isEmptyReward = text == "-1" || (text.ends_with(";0") && !ContainsId(text));
    return isEmptyReward ? "is no reward" : ValidateText<LootData>(text);
}

// Checks that the text represents a member of the enumeration.
std::string ValidateMember(const EnumNames& enumeration, const std::string& columnType, const std::string& text) {
    auto isText = [&](const EnumNames::EnumMember& member) { return text == FormatEnumMember(member, columnType); };
    const bool isMember = std::ranges::any_of(enumeration.Members(), isText);
    return GetErrorUnless(isMember, columnType);
}

const std::map<std::string, CellValidator> validators = {
    {"int", ValidateValue<int>},
    {"long", ValidateValue<int64_t>},
    {"float", ValidateValue<float>},
    {"double", ValidateValue<double>},
    {"text", [](const std::string& t) { return GetErrorUnless(!t.empty(), "text"); }},
    {"flag", [](const std::string& t) { return GetErrorUnless(t == "0" || t == "1", "0 or 1"); }},
    {"yes", [](const std::string& t) { return GetErrorUnless(t == "TRUE" || t.empty(), "TRUE, and not empty"); }},
    {"date", [](const std::string& t) { return GetErrorUnless(!ConvertToIsoDate(t).empty(), "day"); }},
    {"range", ValidateText<IntRange>},
    {"loot", ValidateReward},
    {"currency", ValidateText<CurrencyData>},
    {"receive", ValidateText<ReceiveData>},
    {"stat", ValidateText<StatData>},
    {"stats", ValidateText<StatEntity>},
    {"star", ValidateText<StarData>},
    {"abilityup", ValidateText<AbilityUpData>},
    {"mission", ValidateText<MissionEntity>},
    {"idle", ValidateText<RewardRate>},
};
}  // namespace

std::string FindCellError(const std::string& columnType, const std::string& cellText) {
    std::string error;
    const auto validator = validators.find(columnType);
    if (validator != validators.end()) error = validator->second(cellText);
    else if (const EnumNames* enumeration = FindEnumeration(columnType))
        error = ValidateMember(*enumeration, columnType, cellText);
    else return "the schema contains an unknown type: \"" + columnType + "\"";
    return error.empty() ? "" : "\"" + cellText + "\" " + error;
}
