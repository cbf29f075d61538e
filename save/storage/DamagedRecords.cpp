#include "save/storage/DamagedRecords.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/storage/Layouts.h"

namespace {
const StoredList<std::string> storedNames("DamagedRecords"), unknownItems("StrayIds");
const std::string NotificationKey = "DamageNews";

// Adds an entry to a stored list. Returns false if the list already contains it.
bool AddTo(const StoredList<std::string>& stored, const std::string& entry) {
    std::vector<std::string> list = stored.Read();
    bool isNew = AddIfMissing(list, entry);
    if (isNew) stored.Write(list);
    return isNew;
}

// Stores a damaged text. The key contains its hash, so that different texts never overwrite each other.
void StoreDamagedText(const std::string& key, const std::string& storedText) {
    std::string name = std::to_string(std::hash<std::string>()(storedText));
    if (!storedText.empty()) Preferences::Set(Layouts::DefaultPath + ("/Damaged/" + key) + "/" + name, storedText);
}

const Subscription listDamageSubscription = On::ListDamaged.Listen([](const DamagedList& list) {
    LogError("[DamagedRecords] Part of the list " + list.Key + " cannot be read");
    StoreDamagedText(list.Key, list.Text);
    Preferences::Set(NotificationKey, 1);
});
}  // namespace

namespace DamagedRecords {
void Add(const StoredRecord& record, const std::string& originalText) {
    StoreDamagedText(record.StorageKey, originalText);
    AddTo(storedNames, record.Name);
    if (record.BelongsToPlayer()) Preferences::Set(NotificationKey, 1);
}

void AddUnknownItem(const std::string& itemName) {
    if (!AddTo(unknownItems, itemName)) return;
    Log("[DatasaveManager] The saved game contains an unknown item: " + itemName);
    Preferences::Set(NotificationKey, 1);
}

std::vector<std::string> GetRecordNames() { return storedNames.Read(); }

bool HasLostPlayerRecords() {
    return Preferences::WasDamaged() || std::ranges::any_of(GetRecordNames(), [](const std::string& name) {
               const StoredRecord* record = FindRecord(name);
               return record && record->BelongsToPlayer();
           });
}

void Clear() {
    storedNames.Write({});
    Preferences::ClearDamageFlag();
}

bool ConsumeDamageNotification() {
    bool isPending = Preferences::HasKey(NotificationKey);
    Preferences::Delete(NotificationKey);
    Preferences::Flush();
    return isPending;
}
}  // namespace DamagedRecords
