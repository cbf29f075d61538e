// Converts the player's records to a cloud save, and replaces them by those of a cloud save.
#include "save/storage/CloudCopy.h"

#include "framework/storage/JsonSerializer.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/storage/DamagedRecords.h"
#include "save/storage/FirstCloudSaves.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/Purchases.h"

namespace {
struct RecordContent {
    const StoredRecord& Record;
    Value Content;
};

// Parses all records of a cloud save. Returns nullopt if a record is damaged.
std::optional<std::vector<RecordContent>> ParseRecords(const UserDataCloud& cloudSave) {
    std::vector<RecordContent> contents;
    for (const StoredRecord& record : GetAllRecords()) {
        if (!record.BelongsToPlayer()) continue;
        const std::string text = GetValueOrDefault(cloudSave, record.CloudName);
        if (text.empty()) continue;
        std::optional<Value> content = JsonSerializer().Deserialize(text);
        if (!content || !record.CanRead(*content)) return {};
        contents.push_back({.Record = record, .Content = std::move(*content)});
    }
    return contents;
}

// Makes an account an owner of the guest's payments in the replaced saved game. Otherwise, the guest would lose them.
// The account is the one from which the player had signed out before playing as a guest. If there is none, it is the
// owner of the cloud save.
void KeepPaymentsOfGuest(const GeneralSave& replacedSave, const std::string& cloudSaveOwnerId) {
    const std::string& formerAccountId = replacedSave.SignedOutAccountId;
    Purchases::AddOwnerToPayments(replacedSave.GuestId, formerAccountId.empty() ? cloudSaveOwnerId : formerAccountId);
}
}  // namespace

UserDataCloud DatasaveManager::NewUserDataCloud() {
    EventPeriods::SwitchPeriodsIfDue();  // the dates of events may have changed since the last check
    UserDataCloud cloudSave;
    for (const StoredRecord& record : GetAllRecords())
        if (record.BelongsToPlayer()) cloudSave[record.CloudName] = JsonSerializer().Serialize(record.GetContent());
    return cloudSave;
}

bool DatasaveManager::OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& newOwnerId) {
    // Parse all records before changing any of them, so that a damaged cloud save changes nothing.
    const std::optional<std::vector<RecordContent>> newContents = ParseRecords(cloudSave);
    if (!newContents) return false;
    const GeneralSave replacedSave = Save::General;
    for (const RecordContent& content : *newContents) content.Record.ReplaceContent(content.Content);
    if (FirstCloudSaves::IsWithoutEventPeriods(cloudSave)) FirstCloudSaves::CreateEventPeriods(cloudSave);
    if (!newOwnerId.empty()) Save::General.SetOwner(newOwnerId);
    DamagedRecords::Clear();
    RepairAllRecords();

    KeepPaymentsOfGuest(replacedSave, /*cloudSaveOwnerId=*/Save::General.OwnerId);
    Purchases::RestoreMissingPurchases();
    DatasaveManager::Save();  // also saves the state of the run, which belongs to the loaded saved game
    return true;
}
