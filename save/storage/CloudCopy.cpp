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

bool Contains(const Records& records, const std::string& name) {
    return std::ranges::any_of(records, [&name](const auto& record) { return record.first->Name == name; });
}

// The first versions noted no turns: those of the events that such a copy brings begin anew. What was never in one
// stays as it is on this device.
void BeginTurnsAnew(const Records& read) {
    auto isRead = [&read](const StoredRecord& record) { return Contains(read, record.Name); };
    Records stay;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (std::ranges::none_of(event.Records, isRead) && std::ranges::none_of(event.Lasting, isRead)) continue;
        Save::Turns.Of.erase(event.Id);
        for (const StoredRecord& record : event.Records)
            if (!isRead(record)) stay.emplace_back(&record, record.Write());
    }
    Save::Turns.Fix();
    for (auto& [record, members] : stay) record->Read(members);
}
}  // namespace

namespace DatasaveManager {

UserDataCloud NewUserDataCloud() {
    EventPeriods::OpenDuePeriods();  // the time or the dates may have been learnt just now
    UserDataCloud copy;
    for (auto& record : GetAllRecords())
        if (!record.Cloud.empty()) copy[record.Cloud] = JsonSerializer().Serialize(record.Write());
    return copy;
}

bool OverwriteCurrentUserData(const UserDataCloud& cloudSave, const std::string& player) {
    Records read;
    for (auto& record : GetAllRecords()) {
        auto member = cloudSave.find(record.Cloud);
        if (record.Cloud.empty() || member == cloudSave.end() || member->second.empty()) continue;
        auto members = JsonSerializer().Deserialize(member->second);
        if (!members || !record.CanRead(*members)) return false;
        read.emplace_back(&record, std::move(*members));
    }
    const std::string guest = Save::General.Guest, leftBy = Save::General.LeftBy;
    for (auto& [record, members] : read) {
        record->Reset();
        record->Read(members);
    }
    if (!Contains(read, "Turns")) BeginTurnsAnew(read);
    if (!player.empty()) Save::General.SetPlayer(player);
    DamagedRecords::Clear();
    RepairRecords();
    // What a guest has bought goes on with him; in a progress that an account has left, it becomes that account's.
    Purchases::TransferPayments(guest, leftBy.empty() ? Save::General.Player : leftBy);
    Purchases::RestoreMissing();
    Save();  // the run as well: it belongs to this progress, not to the one that was here
    return true;
}

}  // namespace DatasaveManager
