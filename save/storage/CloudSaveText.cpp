// Converts a cloud save to a single text for the server and back. The text is JSON with a member for each record. The
// value of each member is a text that contains JSON again, in the same form as on the device.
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

bool AreContentsAllowedInRecord(const Value& value);

// Whether a value has no class, or an allowed one. The member "$type" of an object contains its class, which must be
// one of `allowedClasses`. Objects without this member, texts and numbers are always allowed.
bool HasAllowedClass(const Value& value, const std::vector<std::string>& allowedClasses) {
    const Value* className = value.FindMember("$type");
    return !className || Contains(allowedClasses, className->ToText());
}

// Whether a value inside of a record, and everything in it, has an allowed class. Rewards are the only objects with
// one.
bool IsAllowedInRecord(const Value& value) {
    static const std::vector<std::string> rewardClasses = {"CurrencyData", "EquipmentData", "EquipmentDataSuper",
                                                           "FragmentData"};
    return HasAllowedClass(value, rewardClasses) && AreContentsAllowedInRecord(value);
}

bool AreContentsAllowedInRecord(const Value& value) {
    if (const Value::List* elements = value.AsList()) return std::ranges::all_of(*elements, IsAllowedInRecord);
    if (const Value::Map* members = value.AsMap())
        return std::ranges::all_of(*members | std::views::values, IsAllowedInRecord);
    return true;
}

bool IsValidRecord(const std::string& text, const StoredRecord& record) {
    const std::optional<Value> content = JsonSerializer().Deserialize(text);
    return content && HasAllowedClass(*content, {record.ClassName}) && AreContentsAllowedInRecord(*content) &&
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
    Value recordTexts;
    for (const StoredRecord& record : GetAllRecords()) {
        const bool staysOnDevice = !record.BelongsToPlayer();
        // All versions of the game write an empty member for such a record, which has no name in the cloud save.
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
