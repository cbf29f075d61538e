#include "save/storage/CloudMetadata.h"

#include "framework/storage/JsonSerializer.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "server/Accounts.h"

namespace {
// Classes that may appear in the "$type" member of a reward.
const std::vector<std::string> RewardClasses = {"CurrencyData", "EquipmentData", "EquipmentDataSuper", "FragmentData"};

bool ContainsOnlyClasses(const Value& value, const std::vector<std::string>& classes) {
    auto isKnown = [](const Value& member) { return ContainsOnlyClasses(member, RewardClasses); };
    if (auto* list = value.AsList()) return std::ranges::all_of(*list, isKnown);
    if (!value.AsMap()) return true;
    const Value* type = value.FindMember("$type");
    if (type && !Contains(classes, type->ToText())) return false;
    return std::ranges::all_of(*value.AsMap(), isKnown, &Value::Map::value_type::second);
}

bool IsRecord(const std::string& text, const StoredRecord& record) {
    auto members = JsonSerializer().Deserialize(text);
    return members && ContainsOnlyClasses(*members, {record.ClassName}) && record.CanRead(*members);
}

// Returns a record of the cloud save. Returns a new record if it is missing or invalid.
template <class Record>
Record ReadRecord(const UserDataCloud& cloudSave, const std::string& name) {
    Record record;
    auto* text = FindValue(cloudSave, name);
    auto members = text ? JsonSerializer().Deserialize(*text) : std::nullopt;
    if (members) ReadValue(*members, record);
    SanitizeLoadedData(record);
    return record;
}
}  // namespace

std::string SerializeCloudSave(const UserDataCloud& cloudSave) {
    Value metadata;
    for (const StoredRecord& record : GetAllRecords()) {
        auto* text = FindValue(cloudSave, record.CloudName);
        metadata.SetMember(record.CloudName.empty() ? record.Name : record.CloudName, text ? *text : "");
    }
    return ToJson(metadata);
}

std::optional<UserDataCloud> ParseCloudSave(const std::string& serializedSave) {
    if (serializedSave.size() > Accounts::MaxCloudSaveSize) return {};
    std::string error;
    Value members = ParseJson(serializedSave, error);
    UserDataCloud cloudSave;
    for (const StoredRecord& record : GetAllRecords()) {
        const Value* member = record.CloudName.empty() ? nullptr : members.FindMember(record.CloudName);
        if (!member || member->IsNull() || *member == Value("")) continue;
        if (!member->AsText() || !IsRecord(*member->AsText(), record)) return {};
        cloudSave[record.CloudName] = *member->AsText();
    }
    if (!cloudSave.contains("User")) return {};
    return cloudSave;
}

int GetLastCompletedZone(const UserDataCloud& cloudSave) {
    return ReadRecord<UserSave>(cloudSave, "User").LastComplete();
}

std::string GetProgressId(const UserDataCloud& cloudSave) {
    return ReadRecord<GeneralSave>(cloudSave, "General").Progress;
}
