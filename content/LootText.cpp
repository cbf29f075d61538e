// The text formats of rewards, such as "Currency;Coin;1000" or "Hero;3". Token 0 is always the type of the reward, and
// the following tokens are its details.
#include "content/Loot.h"
#include "content/database/Tokens.h"

namespace {
// Whether the text of this type consists of the type and a number, such as "Hero;3" or "Pumpkin;20". This is the case
// for heroes and pets, which have an ID, and for event tokens, which have an amount.
bool HasNumber(LootType type) {
    using enum LootType;
    const bool hasOwnFormat = type == Currency || type == Equipment || type == Fragment;
    return CanBeReward(type) && !hasOwnFormat;
}

template <class T>
bool ParsePayloadAs(std::string_view text, LootData::Payload& result) {
    T payload;
    if (!FromText(text, payload)) return false;
    result = payload;
    return true;
}

// Parses the number from a text such as "Hero;3".
bool ParseNumber(std::string_view text, LootData::Payload& result) {
    int64_t number = 0;
    if (!Tokens(text).Read(1, number)) return false;
    result = number;
    return true;
}

// Parses the payload from the text of a whole reward, such as "Currency;Coin;1000" or "Hero;3".
bool ParsePayload(LootType type, std::string_view text, LootData::Payload& result) {
    if (type == LootType::Currency) return ParsePayloadAs<CurrencyData>(text, result);
    if (type == LootType::Equipment) return ParsePayloadAs<EquipmentData>(text, result);
    if (type == LootType::Fragment) return ParsePayloadAs<FragmentData>(text, result);
    if (HasNumber(type)) return ParseNumber(text, result);
    return true;  // the other types have no payload
}
}  // namespace

bool FromText(std::string_view text, CurrencyData& result) {
    Tokens tokens(text);
    CurrencyData parsed;
    if (!tokens.Read(1, parsed.Type) || !tokens.Read(2, parsed.Value)) return false;
    result = parsed;
    return true;
}

std::string ToText(const CurrencyData& currency) {
    return "Currency;" + GetEnumName(currency.Type) + ";" + std::to_string(currency.Value);
}

bool FromText(std::string_view text, EquipmentData& result) {
    Tokens tokens(text);
    EquipmentData parsed;
    if (!tokens.Read(1, parsed.Rarity) || !tokens.Read(2, parsed.Id)) return false;
    result = parsed;
    return true;
}

std::string ToText(const EquipmentData& equipment) {
    return "Equipment;" + GetEnumName(equipment.Rarity) + ";" + std::to_string(equipment.Id);
}

bool FromText(std::string_view text, FragmentData& result) {
    Tokens tokens(text);
    FragmentData parsed;
    parsed.Random = tokens[1] == "Random";
    if (!parsed.Random && !tokens.Read(1, parsed.Type)) return false;
    if (!tokens.Read(2, parsed.Amount)) return false;
    result = parsed;
    return true;
}

std::string ToText(const FragmentData& fragments) {
    return "Fragment;" + (fragments.Random ? "Random" : GetEnumName(fragments.Type)) + ";" +
           std::to_string(fragments.Amount);
}

bool FromText(std::string_view text, LootData& result) {
    LootData loot;
    // An unknown type becomes Hp, which has no effect as a reward. The content check reports such texts.
    Tokens(text).Read(0, loot.Type);
    if (!ParsePayload(loot.Type, text, loot.Data)) return false;
    result = loot;
    return true;
}

std::string ToText(const LootData& loot) {
    if (auto* currency = loot.AsCurrency()) return ToText(*currency);
    if (auto* equipment = loot.AsEquipment()) return ToText(*equipment);
    if (auto* fragment = loot.AsFragment()) return ToText(*fragment);
    if (HasNumber(loot.Type)) return GetEnumName(loot.Type) + ";" + std::to_string(loot.GetIdOrAmount());
    return GetEnumName(loot.Type);
}
