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

// The following functions check texts that consist of several parts, such as "Currency;Coin;1000".

// Whether the value has a name. The parser also accepts numbers instead of names, even numbers without a member.
template <NamedEnum E>
bool IsMember(E value) {
    return NamesOf(value).ContainsValue(int(value));
}

// Whether the parsed text contained no number instead of a name. Most types contain exactly one name, their `Type`.
template <class T>
bool HasOnlyKnownNames(const T& parsed) {
    return IsMember(parsed.Type);
}
bool HasOnlyKnownNames(const IntRange&) { return true; }
bool HasOnlyKnownNames(const RewardRate&) { return true; }
bool HasOnlyKnownNames(const LootData& loot) {
    if (auto* currency = loot.AsCurrency()) return IsMember(currency->Type);
    if (auto* piece = loot.AsEquipment()) return IsMember(piece->Rarity);
    if (auto* fragment = loot.AsFragment()) return fragment->Random || IsMember(fragment->Type);
    return IsMember(loot.Type);
}

// Checks that the parser understands the text completely. In this case, the text stays the same when it is parsed and
// converted back.
template <class T>
std::string CheckFormat(const std::string& text) {
    T parsed;
    if (!FromText(text, parsed)) return "cannot be read";
    const std::string printed = ToText(parsed);
    if (printed != text) return "would be read as \"" + printed + "\"";
    return HasOnlyKnownNames(parsed) ? "" : "has a number where a name belongs";
}

// Also rejects negative numbers, as in "Pumpkin;-5". They would reduce what the player owns.
template <class T>
std::string CheckFormatAndSign(const std::string& text) {
    const std::string error = CheckFormat<T>(text);
    const bool isNegative = text.find(";-") != text.npos || text.find(",-") != text.npos;
    return error.empty() && isNegative ? "is negative" : error;
}

// The last part of a reward is an ID or an amount. An ID can be 0, or -1 for any hero, pet or piece of equipment. An
// amount must be positive.
std::string CheckReward(const std::string& text) {
    LootData reward;
    FromText(text, reward);
    const bool hasId = reward.AsEquipment() || reward.Type == LootType::Hero || reward.Type == LootType::Pet;
    const bool isEmpty = text == "-1" || (!hasId && text.ends_with(";0"));
    if (isEmpty) return "is no reward";
    return hasId ? CheckFormat<LootData>(text) : CheckFormatAndSign<LootData>(text);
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
    {"range", CheckFormatAndSign<IntRange>},
    {"loot", CheckReward},
    {"currency", CheckFormatAndSign<CurrencyData>},
    {"receive", CheckFormatAndSign<ReceiveData>},
    {"stat", CheckFormatAndSign<StatData>},
    {"stats", CheckFormatAndSign<StatEntity>},
    {"star", CheckFormatAndSign<StarData>},
    {"abilityup", CheckFormatAndSign<AbilityUpData>},
    {"mission", CheckFormatAndSign<MissionEntity>},
    {"idle", CheckFormatAndSign<RewardRate>},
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
