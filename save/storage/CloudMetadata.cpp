// Converts a cloud save to a single text for the server and back. The text comes from another device, so this file
// checks it before the game uses any part of it.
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

// Checks the classes of stored objects. The member "$type" of an object contains its class. Returns whether `value` has
// one of the allowed classes, and all objects inside it are rewards. Objects without "$type" are allowed everywhere.
bool ContainsOnlyClasses(const Value& value, const std::vector<std::string>& allowedClasses) {
    auto containsOnlyRewards = [](const Value& member) { return ContainsOnlyClasses(member, RewardClasses); };
    if (auto* elements = value.AsList()) return std::ranges::all_of(*elements, containsOnlyRewards);
    if (!value.AsMap()) return true;
    const Value* className = value.FindMember("$type");
    const bool isClassAllowed = !className || Contains(allowedClasses, className->ToText());
    return isClassAllowed && std::ranges::all_of(*value.AsMap(), containsOnlyRewards, &Value::Map::value_type::second);
}

bool IsValidRecord(const std::string& text, const StoredRecord& record) {
    const std::optional<Value> content = JsonSerializer().Deserialize(text);
    return content && ContainsOnlyClasses(*content, {record.ClassName}) && record.CanRead(*content);
}

// Returns a record of the cloud save. Returns a new record if it is missing or invalid.
template <class Record>
Record ReadRecord(const UserDataCloud& cloudSave, const std::string& cloudName) {
    Record record;
    if (const std::string* text = FindValue(cloudSave, cloudName)) {
        const std::optional<Value> content = JsonSerializer().Deserialize(*text);
        if (content) ReadValue(*content, record);
    }
    SanitizeLoadedData(record);
    return record;
}
}  // namespace

std::string SerializeCloudSave(const UserDataCloud& cloudSave) {
    Value metadata;
    for (const StoredRecord& record : GetAllRecords()) {
        const std::string& memberName = record.BelongsToPlayer() ? record.CloudName : record.Name;
        metadata.SetMember(memberName, GetValueOrDefault(cloudSave, record.CloudName));
    }
    return ToJson(metadata);
}

std::optional<UserDataCloud> ParseCloudSave(const std::string& serializedSave) {
    if (serializedSave.size() > Accounts::MaxCloudSaveSize) return {};
    std::string error;
    const Value recordTexts = ParseJson(serializedSave, error);
    if (!error.empty()) return {};
    UserDataCloud cloudSave;
    for (const StoredRecord& record : GetAllRecords()) {
        const Value* member = record.BelongsToPlayer() ? recordTexts.FindMember(record.CloudName) : nullptr;
        const bool isMissing = !member || member->IsNull() || *member == Value("");
        if (isMissing) continue;
        const std::string* text = member->AsText();
        if (!text || !IsValidRecord(*text, record)) return {};
        cloudSave[record.CloudName] = *text;
    }
    const bool containsProgress = cloudSave.contains("User");
    return containsProgress ? std::optional(cloudSave) : std::nullopt;
}

int GetLastCompletedZone(const UserDataCloud& cloudSave) {
    return ReadRecord<UserSave>(cloudSave, "User").LastComplete();
}

std::string GetSavedGameId(const UserDataCloud& cloudSave) {
    return ReadRecord<GeneralSave>(cloudSave, "General").SavedGameId;
}
