// Converts a cloud save to a single text for the server and back. The text is JSON with a member for each record. The
// value of each member is a text that contains JSON again, in the form that JsonSerializer uses on the device.
//
// The text comes from another device, so this file checks it before the game uses any part of it.
#include "save/storage/CloudSaveText.h"

#include "framework/storage/JsonSerializer.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "server/Accounts.h"

namespace {
// Names of records in a cloud save.
const std::string UserRecordName = "User", GeneralRecordName = "General";

// The classes of the objects inside of records. All of them are rewards.
const std::vector<std::string> ClassesInRecords = {"CurrencyData", "EquipmentData", "EquipmentDataSuper",
                                                   "FragmentData"};

// Whether the value has one of the allowed classes, and everything in it one of `ClassesInRecords`. The member "$type"
// of an object contains its class. Objects without this member, texts and numbers are always allowed.
bool HasAllowedClasses(const Value& value, const std::vector<std::string>& allowedClasses) {
    const Value* className = value.FindMember("$type");
    if (className && !Contains(allowedClasses, className->ToText())) return false;
    auto isAllowedInRecord = [](const Value& element) { return HasAllowedClasses(element, ClassesInRecords); };
    if (const Value::List* elements = value.AsList()) return std::ranges::all_of(*elements, isAllowedInRecord);
    if (const Value::Map* members = value.AsMap())
        return std::ranges::all_of(*members | std::views::values, isAllowedInRecord);
    return true;
}

bool IsValidRecord(const std::string& text, const StoredRecord& record) {
    const std::optional<Value> content = JsonSerializer().Deserialize(text);
    return content && HasAllowedClasses(*content, {record.ClassName}) && record.CanRead(*content);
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
    Value recordTexts;
    for (const StoredRecord& record : GetAllRecords()) {
        const bool staysOnDevice = !record.BelongsToPlayer();
        // Such a record stays out of the cloud save, except for an empty member, which all versions of the game write.
        if (staysOnDevice) recordTexts.SetMember(record.Name, "");
        else recordTexts.SetMember(record.CloudName, GetValueOrDefault(cloudSave, record.CloudName));
    }
    return ToJson(recordTexts);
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
    const bool containsProgress = cloudSave.contains(UserRecordName);
    return containsProgress ? std::optional(cloudSave) : std::nullopt;
}

int GetLastCompletedZone(const UserDataCloud& cloudSave) {
    return ReadRecord<UserSave>(cloudSave, UserRecordName).LastComplete();
}

std::string GetSavedGameId(const UserDataCloud& cloudSave) {
    return ReadRecord<GeneralSave>(cloudSave, GeneralRecordName).SavedGameId;
}
