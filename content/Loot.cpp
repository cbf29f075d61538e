#include "content/Loot.h"

#include <set>

#include "content/database/Tokens.h"

namespace {
// Which kinds say a number after their name: heroes, pets, and the tokens of every event.
bool CarriesNumber(LootType type) {
    using enum LootType;
    return IsReward(type) && type != Currency && type != Equipment && type != Fragment;
}

template <class T>
bool ReadLoad(std::string_view text, LootData::Load& to) {
    T load;
    if (!FromText(text, load)) return false;
    to = load;
    return true;
}

template <class T>
bool ReadKept(const Value& data, LootData::Load& to) {
    return ReadValue(data, to.emplace<T>());
}

// What a reward of this kind carries, from a player's record.
bool ReadKeptLoad(LootType type, const Value& data, LootData::Load& to) {
    switch (type) {
        case LootType::Currency:
            return ReadKept<CurrencyData>(data, to);
        case LootType::Fragment:
            return ReadKept<FragmentData>(data, to);
        case LootType::Hp:
            return ReadKept<float>(data, to);
        case LootType::Equipment: {
            auto* name = data.Find("$type");
            bool isSuper = name && name->ToText() == "EquipmentDataSuper";
            return isSuper ? ReadKept<EquipmentDataSuper>(data, to) : ReadKept<EquipmentData>(data, to);
        }
        default:
            return ReadKept<int64_t>(data, to);
    }
}
}  // namespace

bool IsReward(LootType type) {
    using enum LootType;
    static const std::set<LootType> onlyInBattles = {Hp,     Star, Bomb, Ice,  Shoe,   Giantization,
                                                     Shield, Exp1, Exp2, Exp3, Magnet, BombSanta};
    bool hasName = NameOf(type) != std::to_string(int(type));
    return hasName && type != FreeADSTicket && !onlyInBattles.contains(type);
}

bool FromText(std::string_view text, CurrencyData& result) {
    Tokens tokens(text);
    CurrencyData read;
    if (!tokens.Read(1, read.Type) || !tokens.Read(2, read.Value)) return false;
    result = read;
    return true;
}

std::string ToText(const CurrencyData& value) {
    return "Currency;" + NameOf(value.Type) + ";" + std::to_string(value.Value);
}

bool FromText(std::string_view text, EquipmentData& result) {
    Tokens tokens(text);
    EquipmentData read;
    if (!tokens.Read(1, read.Rarity) || !tokens.Read(2, read.Id)) return false;
    result = read;
    return true;
}

std::string ToText(const EquipmentData& value) {
    return "Equipment;" + NameOf(value.Rarity) + ";" + std::to_string(value.Id);
}

bool FromText(std::string_view text, FragmentData& result) {
    Tokens tokens(text);
    FragmentData read;
    read.Random = tokens[1] == "Random";
    if (!read.Random && !tokens.Read(1, read.Type)) return false;
    if (!tokens.Read(2, read.Amount)) return false;
    result = read;
    return true;
}

std::string ToText(const FragmentData& value) {
    return "Fragment;" + (value.Random ? "Random" : NameOf(value.Type)) + ";" + std::to_string(value.Amount);
}

const EquipmentData* LootData::Equipment() const {
    if (auto* super = std::get_if<EquipmentDataSuper>(&Data)) return super;
    return std::get_if<EquipmentData>(&Data);
}

int64_t LootData::Number() const {
    auto* number = std::get_if<int64_t>(&Data);
    return number ? *number : 0;
}

void LootData::Pow(int factor) {
    if (auto* currency = std::get_if<CurrencyData>(&Data)) currency->Value *= factor;
    if (auto* fragment = std::get_if<FragmentData>(&Data)) fragment->Amount *= factor;
}

bool FromText(std::string_view text, LootData& result) {
    Tokens tokens(text);
    LootData read;
    tokens.Read(0, read.Type);
    bool fits = true;
    if (read.Type == LootType::Currency) fits = ReadLoad<CurrencyData>(text, read.Data);
    else if (read.Type == LootType::Equipment) fits = ReadLoad<EquipmentData>(text, read.Data);
    else if (read.Type == LootType::Fragment) fits = ReadLoad<FragmentData>(text, read.Data);
    else if (CarriesNumber(read.Type)) fits = tokens.Read(1, read.Data.emplace<int64_t>());
    if (fits) result = read;
    return fits;
}

std::string ToText(const LootData& loot) {
    if (auto* currency = loot.Currency()) return ToText(*currency);
    if (auto* equipment = loot.Equipment()) return ToText(*equipment);
    if (auto* fragment = loot.Fragment()) return ToText(*fragment);
    return NameOf(loot.Type) + (CarriesNumber(loot.Type) ? ";" + std::to_string(loot.Number()) : "");
}

// What it carries says itself what it is, as any reward may carry any of these.
Value ToValue(const LootData& loot) {
    struct Visitor {
        Value operator()(std::monostate) const { return {}; }
        Value operator()(int64_t number) const { return number; }
        Value operator()(float number) const { return WriteValue(number); }
        Value operator()(const CurrencyData& c) const { return Named(WriteValue(c), "CurrencyData"); }
        Value operator()(const EquipmentData& e) const { return Named(WriteValue(e), "EquipmentData"); }
        Value operator()(const EquipmentDataSuper& e) const { return Named(WriteValue(e), "EquipmentDataSuper"); }
        Value operator()(const FragmentData& f) const { return Named(WriteValue(f), "FragmentData"); }
        static Value Named(Value data, const char* type) {
            data.Set("$type", type);
            return data;
        }
    };
    return Value::Map{{"Type", WriteValue(loot.Type)},
                      {"Data", std::visit(Visitor(), loot.Data)},
                      {"IsBelongEnemy", loot.IsBelongEnemy}};
}

namespace {
struct LoadKeeper {
    void operator()(auto& load) const { SanitizeStored(load); }
    void operator()(EquipmentData& piece) const { SanitizeStored(piece, {.Id = -1}); }  // any piece
    // Whoever gets it counts in smaller numbers.
    void operator()(int64_t& amount) const {
        if (amount < 0 || amount > MaxStoredValue<int>) amount = 0;
    }
    void operator()(FragmentData& fragments) const {
        SanitizeStored(fragments);
        (*this)(fragments.Amount);
    }
};
}  // namespace
void Sanitize(LootData& loot) {
    SanitizeStored(loot.Type);
    std::visit(LoadKeeper(), loot.Data);
}

bool FromValue(const Value& value, LootData& result) {
    if (auto* text = value.AsText()) return FromText(*text, result);
    auto *type = value.Find("Type"), *data = value.Find("Data"), *isBelongEnemy = value.Find("IsBelongEnemy");
    LootData read;
    if (!type || !ReadValue(*type, read.Type)) return false;
    if (isBelongEnemy) ReadValue(*isBelongEnemy, read.IsBelongEnemy);
    if (data && !data->IsNull() && !ReadKeptLoad(read.Type, *data, read.Data)) return false;
    result = read;
    return true;
}
