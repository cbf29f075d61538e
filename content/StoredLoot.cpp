// Reads and writes rewards in the records of players.
#include "content/Loot.h"

namespace {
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

// Corrects invalid values of a loaded payload.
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
