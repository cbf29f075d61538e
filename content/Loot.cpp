#include "content/Loot.h"

#include <set>

#include "content/database/Tokens.h"

namespace {
// Whether the payload of this type is a number. The text then consists of the type and the number, such as "Hero;3" or
// "Pumpkin;20".
bool HasNumberAsPayload(LootType type) {
    using enum LootType;
    return type != Currency && type != Equipment && type != Fragment && CanBeReward(type);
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
    if (HasNumberAsPayload(type)) return ParseNumber(text, result);
    constexpr std::monostate noPayload;
    switch (type) {
        case LootType::Currency:
            return ParsePayloadAs<CurrencyData>(text, result);
        case LootType::Equipment:
            return ParsePayloadAs<EquipmentData>(text, result);
        case LootType::Fragment:
            return ParsePayloadAs<FragmentData>(text, result);
        default:
            result = noPayload;
            return true;
    }
}

template <class T>
bool ReadStoredPayloadAs(const Value& storedPayload, LootData::Payload& result) {
    return ReadValue(storedPayload, result.emplace<T>());
}

bool ReadStoredEquipment(const Value& storedPayload, LootData::Payload& result) {
    const Value* typeName = storedPayload.FindMember("$type");
    const bool isOwnedPiece = typeName && typeName->ToText() == "EquipmentDataSuper";
    if (isOwnedPiece) return ReadStoredPayloadAs<EquipmentDataSuper>(storedPayload, result);
    return ReadStoredPayloadAs<EquipmentData>(storedPayload, result);
}

bool ReadStoredPayload(LootType type, const Value& storedPayload, LootData::Payload& result) {
    switch (type) {
        case LootType::Currency:
            return ReadStoredPayloadAs<CurrencyData>(storedPayload, result);
        case LootType::Fragment:
            return ReadStoredPayloadAs<FragmentData>(storedPayload, result);
        case LootType::Equipment:
            return ReadStoredEquipment(storedPayload, result);
        case LootType::Hp:
            return ReadStoredPayloadAs<float>(storedPayload, result);
        default:
            return ReadStoredPayloadAs<int64_t>(storedPayload, result);
    }
}

// Converts a payload to a stored value. Adds the payload's type as "$type", because the value alone does not show it.
struct PayloadWriter {
    Value operator()(std::monostate) const { return {}; }
    Value operator()(int64_t idOrAmount) const { return idOrAmount; }
    Value operator()(float share) const { return MakeValue(share); }
    Value operator()(const CurrencyData& currency) const { return AddType(MakeValue(currency), "CurrencyData"); }
    Value operator()(const EquipmentData& piece) const { return AddType(MakeValue(piece), "EquipmentData"); }
    Value operator()(const EquipmentDataSuper& ownedPiece) const {
        return AddType(MakeValue(ownedPiece), "EquipmentDataSuper");
    }
    Value operator()(const FragmentData& fragments) const { return AddType(MakeValue(fragments), "FragmentData"); }

    static Value AddType(Value storedPayload, const char* typeName) {
        storedPayload.SetMember("$type", typeName);
        return storedPayload;
    }
};

// Reads a bool from a stored object. Returns false if the object has no such member.
bool ReadFlag(const Value& storedObject, const std::string& memberName) {
    const Value* member = storedObject.FindMember(memberName);
    bool flag = false;
    if (member) ReadValue(*member, flag);
    return flag;
}

bool ReadStoredObject(const Value& storedObject, LootData& result) {
    const Value* type = storedObject.FindMember("Type");
    const Value* payload = storedObject.FindMember("Data");
    LootData loot;
    if (!type || !ReadValue(*type, loot.Type)) return false;
    loot.IsBelongEnemy = ReadFlag(storedObject, "IsBelongEnemy");
    const bool hasPayload = payload && !payload->IsNull();
    if (hasPayload && !ReadStoredPayload(loot.Type, *payload, loot.Data)) return false;
    result = loot;
    return true;
}
}  // namespace

bool CanBeReward(LootType lootType) {
    using enum LootType;
    static const std::set<LootType> onlyInBattles = {Hp,     Star, Bomb, Ice,  Shoe,   Giantization,
                                                     Shield, Exp1, Exp2, Exp3, Magnet, BombSanta};
    const bool isMember = GetEnumName(lootType) != std::to_string(int(lootType));
    return isMember && lootType != FreeADSTicket && !onlyInBattles.contains(lootType);
}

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

const EquipmentData* LootData::AsEquipment() const {
    if (auto* superPiece = std::get_if<EquipmentDataSuper>(&Data)) return superPiece;
    return std::get_if<EquipmentData>(&Data);
}

int64_t LootData::GetIdOrAmount() const {
    auto* number = std::get_if<int64_t>(&Data);
    return number ? *number : 0;
}

void LootData::Pow(int amountMultiplier) {
    if (auto* currency = std::get_if<CurrencyData>(&Data)) currency->Value *= amountMultiplier;
    if (auto* fragment = std::get_if<FragmentData>(&Data)) fragment->Amount *= amountMultiplier;
}

LootData MultiplyAmount(LootData loot, int factor) {
    loot.Pow(factor);
    return loot;
}

bool FromText(std::string_view text, LootData& result) {
    LootData loot;
    Tokens(text).Read(0, loot.Type);
    if (!ParsePayload(loot.Type, text, loot.Data)) return false;
    result = loot;
    return true;
}

std::string ToText(const LootData& loot) {
    if (auto* currency = loot.AsCurrency()) return ToText(*currency);
    if (auto* equipment = loot.AsEquipment()) return ToText(*equipment);
    if (auto* fragment = loot.AsFragment()) return ToText(*fragment);
    if (HasNumberAsPayload(loot.Type)) return GetEnumName(loot.Type) + ";" + std::to_string(loot.GetIdOrAmount());
    return GetEnumName(loot.Type);
}

Value ToValue(const LootData& loot) {
    return Value::Map{{"Type", MakeValue(loot.Type)},
                      {"Data", std::visit(PayloadWriter(), loot.Data)},
                      {"IsBelongEnemy", loot.IsBelongEnemy}};
}

namespace {
struct PayloadSanitizer {
    void operator()(auto& payload) const { SanitizeLoadedData(payload); }
    void operator()(EquipmentData& piece) const { SanitizeLoadedData(piece, {.Id = -1}); }  // -1 = random piece
    // The records that receive the amount store it as an int, so larger amounts are invalid.
    void operator()(int64_t& amount) const {
        if (amount < 0 || amount > MaxStoredValue<int>) amount = 0;
    }
    void operator()(FragmentData& fragments) const {
        SanitizeLoadedData(fragments);
        (*this)(fragments.Amount);
    }
};
}  // namespace
void Sanitize(LootData& loot) {
    SanitizeLoadedData(loot.Type);
    std::visit(PayloadSanitizer(), loot.Data);
}

bool FromValue(const Value& value, LootData& result) {
    const std::string* text = value.AsText();
    return text ? FromText(*text, result) : ReadStoredObject(value, result);
}
