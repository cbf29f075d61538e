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

// Whether the class of an object is allowed. The member "$type" of an object contains its class. An object without this
// member is always allowed.
bool HasAllowedClass(const Value& object, const std::vector<std::string>& allowedClasses) {
    const Value* className = object.FindMember("$type");
    return !className || Contains(allowedClasses, className->ToText());
}

// Whether all objects inside a list or an object are rewards or have no class.
bool ContainsOnlyRewards(const Value& container) {
    auto isAllowed = [](const Value& value) {
        return (!value.AsMap() || HasAllowedClass(value, RewardClasses)) && ContainsOnlyRewards(value);
    };
    if (auto* elements = container.AsList()) return std::ranges::all_of(*elements, isAllowed);
    if (auto* members = container.AsMap())
        return std::ranges::all_of(*members, isAllowed, &Value::Map::value_type::second);
    return true;
}

bool IsValidRecord(const std::string& text, const StoredRecord& record) {
    const std::optional<Value> content = JsonSerializer().Deserialize(text);
    return content && HasAllowedClass(*content, {record.ClassName}) && ContainsOnlyRewards(*content) &&
           record.CanRead(*content);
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
        // Records that stay on this device are empty in the text.
        if (record.BelongsToPlayer())
            metadata.SetMember(record.CloudName, GetValueOrDefault(cloudSave, record.CloudName));
        else metadata.SetMember(record.Name, "");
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
