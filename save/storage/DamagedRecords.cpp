#include "save/storage/DamagedRecords.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/storage/StoredList.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/storage/Layouts.h"

namespace {
const StoredList<std::string> names("DamagedRecords"), strays("StrayIds");
const std::string NewsKey = "DamageNews";

// False: the list holds it already.
bool AddTo(const StoredList<std::string>& stored, const std::string& entry) {
    std::vector<std::string> list = stored.Read();
    bool isNew = AddIfMissing(list, entry);
    if (isNew) stored.Write(list);
    return isNew;
}

// Each text once, beside all earlier ones.
void KeepAside(const std::string& key, const std::string& storedText) {
    std::string name = std::to_string(std::hash<std::string>()(storedText));
    if (!storedText.empty()) Preferences::Set(Layouts::DefaultPath + ("/Damaged/" + key) + "/" + name, storedText);
}

const Subscription lists = On::ListDamaged.Listen([](const DamagedList& list) {
    LogError("[DamagedRecords] Part of the list " + list.Key + " cannot be read");
    KeepAside(list.Key, list.Text);
    Preferences::Set(NewsKey, 1);
});
}  // namespace

namespace DamagedRecords {
void Add(const StoredRecord& record, const std::string& storedText) {
    KeepAside(record.Key, storedText);
    AddTo(names, record.Name);
    if (record.BelongsToPlayer()) Preferences::Set(NewsKey, 1);
}

void AddUnknownItem(const std::string& name) {
    if (!AddTo(strays, name)) return;
    Log("[DatasaveManager] The profile names what the game does not have: " + name);
    Preferences::Set(NewsKey, 1);
}

std::vector<std::string> GetNames() { return names.Read(); }

bool HasPlayerRecords() {
    return Preferences::WasDamaged() || std::ranges::any_of(GetNames(), [](const std::string& name) {
               const StoredRecord* record = FindRecord(name);
               return record && record->BelongsToPlayer();
           });
}

void Clear() {
    names.Write({});
    Preferences::ClearDamageFlag();
}

bool TakeNotification() {
    bool isNews = Preferences::HasKey(NewsKey);
    Preferences::Delete(NewsKey);
    Preferences::Flush();
    return isNews;
}
}  // namespace DamagedRecords
