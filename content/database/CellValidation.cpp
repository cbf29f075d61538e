#include "content/database/CellValidation.h"

#include "content/Range.h"
#include "content/Receive.h"
#include "content/Stats.h"
#include "content/battle/Zone.h"
#include "content/database/Schema.h"
#include "content/progression/Equipment.h"
#include "content/store/IdleReward.h"
#include "engine/base/DateTime.h"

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
    bool isNegative = text.find(";-") != text.npos || text.find(",-") != text.npos;
    return isNegative && !ContainsId(text) ? "is negative" : "";
}

// Whether the value is a member of its enumeration. The parser also accepts numbers that are not members.
template <NamedEnum E>
bool IsMember(E kind) {
    return GetEnumName(kind) != std::to_string(int(kind));
}
template <class T>
bool HasKnownMembers(const T& parsed) {
    if constexpr (requires { IsMember(parsed.Type); }) return IsMember(parsed.Type);
    else return true;
}
template <>
bool HasKnownMembers(const LootData& loot) {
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
    return HasKnownMembers(parsed) ? ValidateAmounts(text) : "has a number where a name belongs";
}

std::string GetErrorUnless(bool isValid, const std::string& expected) { return isValid ? "" : "is no " + expected; }

std::string ValidateReward(const std::string& text) {
    bool isEmptyReward = text == "-1" || (text.ends_with(";0") && !ContainsId(text));
    return isEmptyReward ? "is no reward" : ValidateText<LootData>(text);
}

// Whether the text is the name of a member, or its number if `byNumber` is true.
bool HasMember(const EnumNames& names, const std::string& text, bool byNumber) {
    return std::ranges::any_of(names.Members(), [&](const EnumNames::Member& member) {
        return text == (byNumber ? std::to_string(member.Value) : member.Name);
    });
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

std::string ConvertToIsoDate(const std::string& date) {
    std::vector<std::string> parts = Split(date, '/');
    if (parts.size() != 3) return "";
    std::string iso = parts[2] + "-" + parts[1] + "-" + parts[0];
    DateTime day;
    return FromText(iso, day) && day.ToString("dd/MM/yyyy") == date ? iso : "";
}

std::string FindCellError(const std::string& columnType, const std::string& cellText) {
    std::string error;
    bool byNumber = columnType.ends_with(".number");
    if (auto validator = validators.find(columnType); validator != validators.end()) {
        error = validator->second(cellText);
    } else if (auto* names = EnumNames::Find(columnType.substr(0, columnType.find('.')))) {
        error = GetErrorUnless(HasMember(*names, cellText, byNumber), columnType);
    } else {
        return "the schema contains an unknown type: \"" + columnType + "\"";
    }
    return error.empty() ? "" : "\"" + cellText + "\" " + error;
}

std::pair<std::string, std::string> FindReferencedCell(const std::string& columnType, const std::string& cellText) {
    LootData loot;
    ReceiveData receive;
    MissionEntity mission;
    StatData stat;
    if (columnType == "loot" && FromText(cellText, loot)) {
        if (loot.Type == LootType::Hero) return {"Hero.Id", std::to_string(loot.GetIdOrAmount())};
        if (loot.Type == LootType::Pet) return {"Pet.Id", std::to_string(loot.GetIdOrAmount())};
        auto* piece = loot.AsEquipment();
        if (piece && piece->Id != AnyPiece) return {"Equipment.Id", std::to_string(piece->Id)};
    }
    if (columnType == "receive" && FromText(cellText, receive) && receive.Type == ReceiveType::Purchase)
        return {"Product.Id", receive.Product};
    if (columnType == "mission" && FromText(cellText, mission) && mission.Type == MissionType::KillBoss)
        return {"Enemy.Id", std::to_string(mission.Boss)};
    if (columnType == "stat" && FromText(cellText, stat) && stat.Type == Stat::Ability)
        return {"Ability.Index", std::to_string(int(stat.Value))};
    return {};
}
