#include "content/Loot.h"

#include <set>

#include "content/database/Tokens.h"

namespace {
// Whether texts of this type contain a number. This is the case for heroes, pets, and the tokens of events.
bool HasNumber(LootType type) {
    using enum LootType;
    return IsRewardType(type) && type != Currency && type != Equipment && type != Fragment;
}

template <class T>
bool ParsePayload(std::string_view text, LootData::Payload& result) {
    T payload;
    if (!FromText(text, payload)) return false;
    result = payload;
    return true;
}

template <class T>
bool ReadStored(const Value& data, LootData::Payload& result) {
    return ReadValue(data, result.emplace<T>());
}

// Reads the payload of a stored reward.
bool ReadStoredPayload(LootType type, const Value& data, LootData::Payload& result) {
    switch (type) {
        case LootType::Currency:
            return ReadStored<CurrencyData>(data, result);
        case LootType::Fragment:
            return ReadStored<FragmentData>(data, result);
        case LootType::Hp:
            return ReadStored<float>(data, result);
        case LootType::Equipment: {
            auto* name = data.FindMember("$type");
            bool isSuper = name && name->ToText() == "EquipmentDataSuper";
            return isSuper ? ReadStored<EquipmentDataSuper>(data, result) : ReadStored<EquipmentData>(data, result);
        }
        default:
            return ReadStored<int64_t>(data, result);
    }
}
}  // namespace

bool IsRewardType(LootType lootType) {
    using enum LootType;
    static const std::set<LootType> onlyInBattles = {Hp,     Star, Bomb, Ice,  Shoe,   Giantization,
                                                     Shield, Exp1, Exp2, Exp3, Magnet, BombSanta};
    bool hasName = GetEnumName(lootType) != std::to_string(int(lootType));
    return hasName && lootType != FreeADSTicket && !onlyInBattles.contains(lootType);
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

bool FromText(std::string_view text, LootData& result) {
    Tokens tokens(text);
    LootData parsed;
    tokens.Read(0, parsed.Type);
    bool isValid = true;
    if (parsed.Type == LootType::Currency) isValid = ParsePayload<CurrencyData>(text, parsed.Data);
    else if (parsed.Type == LootType::Equipment) isValid = ParsePayload<EquipmentData>(text, parsed.Data);
    else if (parsed.Type == LootType::Fragment) isValid = ParsePayload<FragmentData>(text, parsed.Data);
    else if (HasNumber(parsed.Type)) isValid = tokens.Read(1, parsed.Data.emplace<int64_t>());
    if (isValid) result = parsed;
    return isValid;
}

std::string ToText(const LootData& loot) {
    if (auto* currency = loot.AsCurrency()) return ToText(*currency);
    if (auto* equipment = loot.AsEquipment()) return ToText(*equipment);
    if (auto* fragment = loot.AsFragment()) return ToText(*fragment);
    return GetEnumName(loot.Type) + (HasNumber(loot.Type) ? ";" + std::to_string(loot.GetIdOrAmount()) : "");
}

// Stores the payload's type in "$type", because `Data` can contain values of different types.
Value ToValue(const LootData& loot) {
    struct Visitor {
        Value operator()(std::monostate) const { return {}; }
        Value operator()(int64_t number) const { return number; }
        Value operator()(float number) const { return MakeValue(number); }
        Value operator()(const CurrencyData& c) const { return WithType(MakeValue(c), "CurrencyData"); }
        Value operator()(const EquipmentData& e) const { return WithType(MakeValue(e), "EquipmentData"); }
        Value operator()(const EquipmentDataSuper& e) const { return WithType(MakeValue(e), "EquipmentDataSuper"); }
        Value operator()(const FragmentData& f) const { return WithType(MakeValue(f), "FragmentData"); }
        static Value WithType(Value data, const char* type) {
            data.SetMember("$type", type);
            return data;
        }
    };
    return Value::Map{{"Type", MakeValue(loot.Type)},
                      {"Data", std::visit(Visitor(), loot.Data)},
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
    if (auto* text = value.AsText()) return FromText(*text, result);
    auto *type = value.FindMember("Type"), *data = value.FindMember("Data"),
         *isBelongEnemy = value.FindMember("IsBelongEnemy");
    LootData parsed;
    if (!type || !ReadValue(*type, parsed.Type)) return false;
    if (isBelongEnemy) ReadValue(*isBelongEnemy, parsed.IsBelongEnemy);
    if (data && !data->IsNull() && !ReadStoredPayload(parsed.Type, *data, parsed.Data)) return false;
    result = parsed;
    return true;
}
