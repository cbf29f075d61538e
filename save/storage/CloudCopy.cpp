#include "save/storage/CloudCopy.h"

#include "framework/storage/JsonSerializer.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/storage/DamagedRecords.h"
#include "save/store/EventPeriodChange.h"
#include "save/store/Purchases.h"

namespace {
using Records = std::vector<std::pair<const StoredRecord*, Value>>;

bool ContainsRecord(const Records& records, const std::string& name) {
    return std::ranges::any_of(records, [&name](const auto& record) { return record.first->Name == name; });
}

// Resets the event periods of all events in the cloud save, because saved games of the first versions contain none.
// Records that are missing in the cloud save stay unchanged.
void ResetEventPeriods(const Records& loadedRecords) {
    auto wasLoaded = [&loadedRecords](const StoredRecord& record) {
        return ContainsRecord(loadedRecords, record.Name);
    };
    Records unchangedRecords;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (std::ranges::none_of(event.PeriodRecords, wasLoaded) &&
            std::ranges::none_of(event.PersistentRecords, wasLoaded))
            continue;
        Save::Turns.Of.erase(event.Id);
        for (const StoredRecord& record : event.PeriodRecords)
            if (!wasLoaded(record)) unchangedRecords.emplace_back(&record, record.Write());
    }
    Save::Turns.Fix();
    for (auto& [record, members] : unchangedRecords) record->Read(members);
}
}  // namespace

namespace DatasaveManager {

UserDataCloud NewUserDataCloud() {
    // The dates of events may have changed since the last check.
    EventPeriods::OpenCurrentPeriods();
    UserDataCloud copy;
    for (auto& record : GetAllRecords())
        if (!record.CloudName.empty()) copy[record.CloudName] = JsonSerializer().Serialize(record.Write());
    return copy;
}

bool OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& newOwnerId) {
    Records loadedRecords;
    for (auto& record : GetAllRecords()) {
        auto member = cloudSave.find(record.CloudName);
        if (record.CloudName.empty() || member == cloudSave.end() || member->second.empty()) continue;
        auto members = JsonSerializer().Deserialize(member->second);
        if (!members || !record.CanRead(*members)) return false;
        loadedRecords.emplace_back(&record, std::move(*members));
    }
    const std::string guest = Save::General.Guest, leftBy = Save::General.LeftBy;
    for (auto& [record, members] : loadedRecords) {
        record->Reset();
        record->Read(members);
    }
    if (!ContainsRecord(loadedRecords, "Turns")) ResetEventPeriods(loadedRecords);
    if (!newOwnerId.empty()) Save::General.SetPlayer(newOwnerId);
    DamagedRecords::Clear();
    RepairAllRecords();
    // The new owner of the saved game also owns the payments of the guest. If the guest had signed out of an account,
    // that account owns them instead.
    Purchases::AddPaymentOwner(guest, leftBy.empty() ? Save::General.Player : leftBy);
    Purchases::RestoreMissingPurchases();
    // Also save the state of the run, which belongs to the loaded saved game.
    Save();
    return true;
}

}  // namespace DatasaveManager
