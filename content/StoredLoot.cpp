// Reads and writes rewards in the records of players. Examples:
//     {"Type": "Hero", "Data": 3, "IsBelongEnemy": false}
//     {"Type": "Currency", "Data": {"Type": "Coin", "Value": 1000, "$type": "CurrencyData"}, "IsBelongEnemy": false}
// "Type" determines the form of "Data". Only for equipment, there are two forms, which "$type" distinguishes. All other
// objects also contain "$type", but the game does not read it. Instead of an object, a record can also contain a text
// such as "Hero;3".
#include "content/Loot.h"

namespace {
template <class T>
bool ReadStoredPayloadAs(const Value& storedPayload, LootData::Payload& result) {
    T payload{};
    if (!ReadValue(storedPayload, payload)) return false;
    result = payload;
    return true;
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

// Converts a payload to a stored value.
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

void SanitizeAmount(int64_t& amount) {
    // The records that receive the amount store it as an int, so larger amounts are invalid.
    if (amount < 0 || amount > MaxStoredValue<int>) amount = 0;
}

// Corrects invalid values of a loaded payload.
struct PayloadSanitizer {
    void operator()(std::monostate) const {}
    void operator()(int64_t& idOrAmount) const { SanitizeAmount(idOrAmount); }
    void operator()(float& share) const { SanitizeLoadedData(share); }
    void operator()(CurrencyData& currency) const { SanitizeLoadedData(currency); }
    void operator()(EquipmentData& piece) const { SanitizeLoadedData(piece, {.Id = -1}); }  // -1 = random piece
    void operator()(EquipmentDataSuper& ownedPiece) const { SanitizeLoadedData(ownedPiece); }
    void operator()(FragmentData& fragments) const {
        SanitizeLoadedData(fragments);
        SanitizeAmount(fragments.Amount);
    }
};
}  // namespace

bool FromValue(const Value& value, LootData& result) {
    const std::string* text = value.AsText();
    return text ? FromText(*text, result) : ReadStoredObject(value, result);
}

Value ToValue(const LootData& loot) {
    return Value::Map{{"Type", MakeValue(loot.Type)},
                      {"Data", std::visit(PayloadWriter(), loot.Data)},
                      {"IsBelongEnemy", loot.IsBelongEnemy}};
}

void Sanitize(LootData& loot) {
    SanitizeLoadedData(loot.Type);
    std::visit(PayloadSanitizer(), loot.Data);
}
