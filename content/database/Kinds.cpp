/*
 * Checks a cell's text against the kind of its column, and finds the row of another table that a
 * text names. GetCellError looks for the kind in `judges` first and among the enumerations second.
 * A judge returns an empty text for a correct cell, or else the end of a sentence that
 * GetCellError puts behind the quoted cell. FindReference parses the text again by itself and
 * reports no errors, so a text that cannot be parsed looks the same as one without a reference.
 */
#include "content/database/Kinds.h"

#include "content/Range.h"
#include "content/Receive.h"
#include "content/Stats.h"
#include "content/battle/Zone.h"
#include "content/database/Schema.h"
#include "content/progression/Equipment.h"
#include "content/store/IdleReward.h"
#include "engine/base/DateTime.h"

namespace {
using Judge = std::string (*)(const std::string& text);

template <class T>
std::string MustRead(const std::string& text) {
    T read{};
    return ReadValue(Value(text), read) ? "" : "is no " + TypeOf<T>().Name;
}

// The number behind a piece of gear, a hero or a pet says which one, and -1 is any; behind all else, how many.
bool NamesOne(const std::string& text) {
    return text.starts_with("Equipment") || text.starts_with("Hero") || text.starts_with("Pet");
}
// An amount below 0 would take away what it promises.
std::string MustNotTake(const std::string& text) {
    // The sign can follow a semicolon or a comma. "Currency;Coin;-5" contains ";-" and is refused,
    // but "Hero;-1" passes because NamesOne exempts it.
    bool takes = text.find(";-") != text.npos || text.find(",-") != text.npos;
    return takes && !NamesOne(text) ? "is below 0" : "";
}

// A number is read in the place of a name, whether or not there is such a member.
template <NamedEnum E>
bool IsMember(E kind) {
    // This relies on NameOf returning the number as text for a value without a member.
    return NameOf(kind) != std::to_string(int(kind));
}
template <class T>
bool NamesMembers(const T& read) {
    // A type without a `Type` that IsMember accepts has no name to check here, so it passes.
    if constexpr (requires { IsMember(read.Type); }) return IsMember(read.Type);
    else return true;
}
// Which enumeration to check depends on the loot's content, so `Type` itself is checked only if
// none of the three applies. A random fragment passes without a check of its type.
template <>
bool NamesMembers(const LootData& loot) {
    if (auto* currency = loot.Currency()) return IsMember(currency->Type);
    if (auto* piece = loot.Equipment()) return IsMember(piece->Rarity);
    if (auto* fragment = loot.Fragment()) return fragment->Random || IsMember(fragment->Type);
    return IsMember(loot.Type);
}

// Reading forgives much, and what was meant otherwise comes out as something else: the text must print as it was.
template <class T>
std::string MustReadAsItself(const std::string& text) {
    T read;
    if (!FromText(text, read)) return "cannot be read";
    // If parsing replaces an unknown name with another member, the printed text contains that
    // member's name and differs from the cell.
    std::string printed = ToText(read);
    if (printed != text) return "would be read as \"" + printed + "\"";
    return NamesMembers(read) ? MustNotTake(text) : "has a number where a name belongs";
}

std::string MustBe(bool right, const std::string& what) { return right ? "" : "is no " + what; }

std::string MustReward(const std::string& text) {
    // "Currency;Coin;0" is nothing and is refused here, while "Hero;0" goes on to the full check
    // because its 0 is not an amount.
    bool isNothing = text == "-1" || (text.ends_with(";0") && !NamesOne(text));
    return isNothing ? "is no reward" : MustReadAsItself<LootData>(text);
}

// Whether the text is a member's name; or its number, in a column of such.
bool HasMember(const EnumNames& names, const std::string& text, bool byNumber) {
    return std::ranges::any_of(names.Members(), [&](const EnumNames::Member& member) {
        // The texts are compared, not the numbers, so "03" does not match a member with the value
        // 3.
        return text == (byNumber ? std::to_string(member.Value) : member.Name);
    });
}

const std::map<std::string, Judge> judges = {
    {"int", MustRead<int>},
    {"long", MustRead<int64_t>},
    {"float", MustRead<float>},
    {"double", MustRead<double>},
    {"text", [](const std::string& t) { return MustBe(!t.empty(), "text"); }},
    {"flag", [](const std::string& t) { return MustBe(t == "0" || t == "1", "0 or 1"); }},
    {"yes", [](const std::string& t) { return MustBe(t == "TRUE" || t.empty(), "TRUE, and not empty"); }},
    {"date", [](const std::string& t) { return MustBe(!ToIsoDate(t).empty(), "day"); }},
    {"range", MustReadAsItself<IntRange>},
    {"loot", MustReward},
    {"currency", MustReadAsItself<CurrencyData>},
    {"receive", MustReadAsItself<ReceiveData>},
    {"stat", MustReadAsItself<StatData>},
    {"stats", MustReadAsItself<StatEntity>},
    {"star", MustReadAsItself<StarData>},
    {"abilityup", MustReadAsItself<AbilityUpData>},
    {"mission", MustReadAsItself<MissionEntity>},
    {"idle", MustReadAsItself<RewardRate>},
};
}  // namespace

std::string ToIsoDate(const std::string& text) {
    std::vector<std::string> parts = Split(text, '/');
    if (parts.size() != 3) return "";
    std::string iso = parts[2] + "-" + parts[1] + "-" + parts[0];
    // Printing the day again enforces two digits for day and month: "1/2/2026" is refused, as it
    // would print as "01/02/2026".
    DateTime day;
    return FromText(iso, day) && day.ToString("dd/MM/yyyy") == text ? iso : "";
}

std::string GetCellError(const std::string& kind, const std::string& text) {
    std::string wrong;
    // The suffix only decides how members are compared. The enumeration is found by the part
    // before the dot, so "HeroType.number" leads to HeroType, and a kind without a dot is looked
    // up whole.
    bool byNumber = kind.ends_with(".number");
    if (auto judge = judges.find(kind); judge != judges.end()) {
        wrong = judge->second(text);
    } else if (auto* names = EnumNames::Find(kind.substr(0, kind.find('.')))) {
        wrong = MustBe(HasMember(*names, text, byNumber), kind);
    } else {
        return "the schema knows no kind \"" + kind + "\"";
    }
    return wrong.empty() ? "" : "\"" + text + "\" " + wrong;
}

std::pair<std::string, std::string> FindReference(const std::string& kind, const std::string& text) {
    LootData loot;
    ReceiveData receive;
    MissionEntity mission;
    StatData stat;
    if (kind == "loot" && FromText(text, loot)) {
        if (loot.Type == LootType::Hero) return {"Hero.Id", std::to_string(loot.Number())};
        if (loot.Type == LootType::Pet) return {"Pet.Id", std::to_string(loot.Number())};
        auto* piece = loot.Equipment();
        // Equipment that leaves the piece open refers to no row, and neither does other loot, so
        // both end at the empty pair below.
        if (piece && piece->Id != AnyPiece) return {"Equipment.Id", std::to_string(piece->Id)};
    }
    if (kind == "receive" && FromText(text, receive) && receive.Type == ReceiveType::Purchase)
        return {"Product.Id", receive.Product};
    if (kind == "mission" && FromText(text, mission) && mission.Type == MissionType::KillBoss)
        return {"Enemy.Id", std::to_string(mission.Boss)};
    // The value is cast to an integer so that the text has no decimals and can equal an index.
    if (kind == "stat" && FromText(text, stat) && stat.Type == Stat::Ability)
        return {"Ability.Index", std::to_string(int(stat.Value))};
    return {};
}
