// Checks texts in the content tables that consist of several parts, such as "Currency;Coin;1000". The game can read
// more texts than a table should contain. So these checks also reject:
//
//     Currency;coin;5    the text would change if it was converted to a value and back, here to "Currency;Coin;5"
//     Currency;99;5      the parser also accepts numbers instead of names, even if no name has this number
//     Pumpkin;-5         amounts are never negative
#include "content/database/CellParts.h"

#include <map>

#include "content/Range.h"
#include "content/Receive.h"
#include "content/Stats.h"
#include "content/battle/Zone.h"
#include "content/progression/Equipment.h"
#include "content/store/IdleReward.h"

namespace {
template <NamedEnum E>
bool HasName(E value) {
    return NamesOf(value).ContainsValue(int(value));
}

// Return whether all enumeration members in a value have a name. In most values, this is only `Type`.
template <class T>
bool HasOnlyNames(const T& value) {
    return HasName(value.Type);
}
bool HasOnlyNames(const IntRange&) { return true; }
bool HasOnlyNames(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return HasName(currency->Type);
    if (auto* piece = reward.AsEquipment()) return HasName(piece->Rarity);
    if (auto* fragment = reward.AsFragment()) return fragment->Random || HasName(fragment->Type);
    return HasName(reward.Type);
}
bool HasOnlyNames(const RewardRate& rate) { return HasOnlyNames(rate.Reward); }

// Converts the text to a value. Returns an error if this is not possible, or if the text should be written differently.
template <class T>
CellError Parse(const std::string& text, T& result) {
    if (!FromText(text, result)) return "cannot be read";
    const std::string expectedText = ToText(result);
    if (expectedText != text) return "would be read as \"" + expectedText + "\"";
    if (!HasOnlyNames(result)) return "has a number where a name belongs";
    return {};
}

template <class T>
CellError CheckParts(const std::string& text) {
    T value;
    if (const CellError error = Parse(text, value)) return error;
    // Searches the text, because each type has other members that could be negative.
    const bool hasNegativePart = text.find(";-") != text.npos || text.find(",-") != text.npos;
    return hasNegativePart ? CellError("is negative") : std::nullopt;
}

// Returns the amount of a reward, or nullopt if the reward has none.
std::optional<int64_t> FindAmount(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return int64_t(currency->Value);
    if (auto* fragments = reward.AsFragment()) return fragments->Amount;
    const bool hasIdInstead = reward.AsEquipment() || reward.Type == LootType::Hero || reward.Type == LootType::Pet;
    if (hasIdInstead || !CanBeReward(reward.Type)) return std::nullopt;
    return reward.GetIdOrAmount();
}

// Like CheckParts(), but a reward can contain the ID -1, which means any hero, pet or piece of equipment. So only the
// amount must be positive.
CellError CheckReward(const std::string& text) {
    if (text == "-1") return "is no reward";  // some columns use this text if there is no reward
    LootData reward;
    if (const CellError error = Parse(text, reward)) return error;
    const std::optional<int64_t> amount = FindAmount(reward);
    if (amount && *amount == 0) return "is no reward";
    if (amount && *amount < 0) return "is negative";
    return {};
}
}  // namespace

CellValidator FindPartsValidator(const std::string& columnType) {
    static const std::map<std::string, CellValidator> validators = {
        {"range", CheckParts<IntRange>},        {"loot", CheckReward},
        {"currency", CheckParts<CurrencyData>}, {"receive", CheckParts<ReceiveData>},
        {"stat", CheckParts<StatData>},         {"stats", CheckParts<StatEntity>},
        {"star", CheckParts<StarData>},         {"abilityup", CheckParts<AbilityUpData>},
        {"mission", CheckParts<MissionEntity>}, {"idle", CheckParts<RewardRate>},
    };
    const auto validator = validators.find(columnType);
    return validator == validators.end() ? nullptr : validator->second;
}
