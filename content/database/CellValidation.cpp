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

std::string GetErrorUnless(bool isValid, const std::string& expected) { return isValid ? "" : "is no " + expected; }

template <class T>
std::string CheckNumber(const std::string& text) {
    T number{};
    return GetErrorUnless(ReadValue(Value(text), number), GetValueType<T>().Name);
}

// Checks that the text is a member of the enumeration.
std::string CheckEnumMember(const EnumNames& enumeration, const std::string& columnType, const std::string& text) {
    auto isText = [&](const EnumNames::EnumMember& member) { return text == FormatEnumMember(member, columnType); };
    return GetErrorUnless(std::ranges::any_of(enumeration.Members(), isText), columnType);
}

// The following functions check texts that consist of several parts, such as "Currency;Coin;1000". For example, a text
// in a column of the type "loot" is valid if ParseExactly() accepts it as LootData, and if the amount is positive.

// Whether the value has a name. The parser also accepts numbers instead of names, even numbers without a member.
template <NamedEnum E>
bool IsMember(E value) {
    return NamesOf(value).ContainsValue(int(value));
}

// Whether the parsed text contained no number instead of a name.
template <class T>
bool HasOnlyKnownNames(const T& parsed) {
    if constexpr (std::same_as<T, LootData>) {
        if (auto* currency = parsed.AsCurrency()) return IsMember(currency->Type);
        if (auto* piece = parsed.AsEquipment()) return IsMember(piece->Rarity);
        if (auto* fragment = parsed.AsFragment()) return fragment->Random || IsMember(fragment->Type);
    }
    if constexpr (requires { parsed.Type; }) return IsMember(parsed.Type);
    else return true;  // a range or a rate, which contains only numbers
}

// Parses the text. Returns an error if the parser does not understand it completely. If it does, the result has the
// same text when it is converted back.
template <class T>
std::string ParseExactly(const std::string& text, T& result) {
    if (!FromText(text, result)) return "cannot be read";
    const std::string printed = ToText(result);
    if (printed != text) return "would be read as \"" + printed + "\"";
    return HasOnlyKnownNames(result) ? "" : "has a number where a name belongs";
}

// Checks a text of the type T. Rejects negative numbers after the first part, as in "Dmg;-5".
template <class T>
std::string CheckParts(const std::string& text) {
    T parsed;
    const std::string error = ParseExactly(text, parsed);
    const bool isNegative = text.find(";-") != text.npos || text.find(",-") != text.npos;
    return error.empty() && isNegative ? "is negative" : error;
}

// Returns the amount of a reward. Returns nullopt for rewards that have an ID instead, or neither.
std::optional<int64_t> FindAmount(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return int64_t(currency->Value);
    if (auto* fragments = reward.AsFragment()) return fragments->Amount;
    const bool hasId = reward.AsEquipment() || reward.Type == LootType::Hero || reward.Type == LootType::Pet;
    const bool hasAmount = CanBeReward(reward.Type) && !hasId;
    return hasAmount ? std::optional(reward.GetIdOrAmount()) : std::nullopt;
}

// Checks that a player would receive something. An ID can be 0, or -1 for any hero, pet or piece of equipment, but an
// amount must be positive.
std::string CheckReward(const std::string& text) {
    if (text == "-1") return "is no reward";  // some columns use this text if there is no reward
    LootData reward;
    const std::string error = ParseExactly(text, reward);
    if (!error.empty()) return error;
    const int64_t amount = FindAmount(reward).value_or(1);
    if (amount == 0) return "is no reward";
    return amount < 0 ? "is negative" : "";
}

const std::map<std::string, CellValidator> validators = {
    {"int", CheckNumber<int>},
    {"long", CheckNumber<int64_t>},
    {"float", CheckNumber<float>},
    {"double", CheckNumber<double>},
    {"text", [](const std::string& t) { return GetErrorUnless(!t.empty(), "text"); }},
    {"flag", [](const std::string& t) { return GetErrorUnless(t == "0" || t == "1", "0 or 1"); }},
    {"yes", [](const std::string& t) { return GetErrorUnless(t == "TRUE" || t.empty(), "TRUE, and not empty"); }},
    {"date", [](const std::string& t) { return GetErrorUnless(!ConvertToIsoDate(t).empty(), "day"); }},
    {"range", CheckParts<IntRange>},
    {"loot", CheckReward},
    {"currency", CheckParts<CurrencyData>},
    {"receive", CheckParts<ReceiveData>},
    {"stat", CheckParts<StatData>},
    {"stats", CheckParts<StatEntity>},
    {"star", CheckParts<StarData>},
    {"abilityup", CheckParts<AbilityUpData>},
    {"mission", CheckParts<MissionEntity>},
    {"idle", CheckParts<RewardRate>},
};

std::string CheckCell(const std::string& columnType, const std::string& text) {
    const auto validator = validators.find(columnType);
    if (validator != validators.end()) return validator->second(text);
    return CheckEnumMember(*FindEnumeration(columnType), columnType, text);
}
}  // namespace

std::string FindCellError(const std::string& columnType, const std::string& cellText) {
    const bool isKnownType = validators.contains(columnType) || FindEnumeration(columnType);
    if (!isKnownType) return "the schema contains an unknown type: \"" + columnType + "\"";
    const std::string error = CheckCell(columnType, cellText);
    return error.empty() ? "" : "\"" + cellText + "\" " + error;
}
