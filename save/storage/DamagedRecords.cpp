// Remembers which saved data could not be read. The preferences contain:
// - the names of damaged records, until the player has decided whether to restore the cloud save
// - the damaged texts, which stay forever, so that they can be examined or repaired later
// - the unknown items that were already reported, which also stay, so that each is reported only once
// - a request to notify the player, until the menu has done so
#include "save/storage/DamagedRecords.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/storage/Layouts.h"

namespace {
// The stored keys of the first versions, which must not change.
const StoredList<std::string> storedRecordNames("DamagedRecords");
const StoredList<std::string> reportedUnknownItems("StrayIds");
const std::string NotificationKey = "DamageNews";

// Lets the menu notify the player once.
void RequestNotification() { Preferences::Set(NotificationKey, 1); }

// Adds an entry to a stored list. Returns false if the list already contains it.
bool AddToStoredList(const StoredList<std::string>& storedList, const std::string& entry) {
    std::vector<std::string> entries = storedList.Read();
    const bool isNew = AddIfMissing(entries, entry);
    if (isNew) storedList.Write(entries);
    return isNew;
}

// Stores a damaged text. The key contains its hash, so that different texts never overwrite each other. Nothing
// calculates the hash again, so it does not matter that other compilers use another hash function.
void StoreDamagedText(const std::string& storageKey, const std::string& damagedText) {
    if (damagedText.empty()) return;
    const std::string hash = std::to_string(std::hash<std::string>()(damagedText));
    Preferences::Set(std::string(Layouts::DefaultPath) + "/Damaged/" + storageKey + "/" + hash, damagedText);
}

// A damaged list loses only a few entries, so it is reported, but does not count as a damaged record.
const Subscription listDamageSubscription = On::ListDamaged.Listen([](const DamagedList& list) {
    LogError("[DamagedRecords] Part of the list " + list.Key + " cannot be read");
    StoreDamagedText(list.Key, list.Text);
    RequestNotification();
});
}  // namespace

namespace DamagedRecords {
void Add(const StoredRecord& record, const std::string& originalText) {
    StoreDamagedText(record.StorageKey, originalText);
    AddToStoredList(storedRecordNames, record.Name);
    if (record.BelongsToPlayer()) RequestNotification();
}

void AddUnknownItem(const std::string& itemName) {
    const bool isNew = AddToStoredList(reportedUnknownItems, itemName);
    if (!isNew) return;
    Log("[DamagedRecords] The saved game contains an unknown item: " + itemName);
    RequestNotification();
}

std::vector<std::string> GetRecordNames() { return storedRecordNames.Read(); }

bool HasLostSavedData() {
    auto belongsToPlayer = [](const std::string& recordName) {
        const StoredRecord* record = FindRecord(recordName);
        return record && record->BelongsToPlayer();
    };
    return Preferences::WasFileDamaged() || std::ranges::any_of(GetRecordNames(), belongsToPlayer);
}

// Keeps the notification, which the player may not have seen yet.
void Clear() {
    storedRecordNames.Write({});
    Preferences::ClearFileDamageFlag();
}

bool ConsumeDataLossNotification() {
    const bool hasNotification = Preferences::HasKey(NotificationKey);
    Preferences::Delete(NotificationKey);
    Preferences::Flush();
    return hasNotification;
}
}  // namespace DamagedRecords
