#include "save/storage/CloudMetadata.h"

#include "framework/storage/JsonSerializer.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "server/Accounts.h"

namespace {
// What a reward inside a record may say that it carries.
const std::vector<std::string> CarriedClasses = {"CurrencyData", "EquipmentData", "EquipmentDataSuper", "FragmentData"};

bool NamesOnly(const Value& value, const std::vector<std::string>& classes) {
    auto isKnown = [](const Value& inner) { return NamesOnly(inner, CarriedClasses); };
    if (auto* list = value.AsList()) return std::ranges::all_of(*list, isKnown);
    if (!value.AsMap()) return true;
    const Value* named = value.Find("$type");
    if (named && !Contains(classes, named->ToText())) return false;
    return std::ranges::all_of(*value.AsMap(), isKnown, &Value::Map::value_type::second);
}

bool IsRecord(const std::string& text, const StoredRecord& record) {
    auto members = JsonSerializer().Deserialize(text);
    return members && NamesOnly(*members, {record.Class}) && record.CanRead(*members);
}

// A new one where the copy has none.
template <class Record>
Record RecordIn(const UserDataCloud& copy, const std::string& name) {
    Record record;
    auto* text = FindValue(copy, name);
    auto members = text ? JsonSerializer().Deserialize(*text) : std::nullopt;
    if (members) ReadValue(*members, record);
    SanitizeStored(record);
    return record;
}
}  // namespace

std::string ToMetadata(const UserDataCloud& cloudSave) {
    Value metadata;
    for (const StoredRecord& record : GetAllRecords()) {
        auto* text = FindValue(cloudSave, record.Cloud);
        metadata.Set(record.Cloud.empty() ? record.Name : record.Cloud, text ? *text : "");
    }
    return ToJson(metadata);
}

std::optional<UserDataCloud> FromMetadata(const std::string& metadata) {
    if (metadata.size() > Accounts::MaxCloudSaveSize) return {};
    std::string error;
    Value members = ParseJson(metadata, error);
    UserDataCloud copy;
    for (const StoredRecord& record : GetAllRecords()) {
        const Value* member = record.Cloud.empty() ? nullptr : members.Find(record.Cloud);
        if (!member || member->IsNull() || *member == Value("")) continue;
        if (!member->AsText() || !IsRecord(*member->AsText(), record)) return {};
        copy[record.Cloud] = *member->AsText();
    }
    if (!copy.contains("User")) return {};
    return copy;
}

int GetLastCompletedZone(const UserDataCloud& cloudSave) {
    return RecordIn<UserSave>(cloudSave, "User").LastComplete();
}

std::string GetProgressId(const UserDataCloud& cloudSave) {
    return RecordIn<GeneralSave>(cloudSave, "General").Progress;
}
