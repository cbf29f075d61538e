#include "save/storage/DamagedRecords.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/RecordList.h"
#include "save/Search.h"
#include "save/storage/Layouts.h"

namespace {
const std::string NamesKey = "DamagedRecords", StraysKey = "StrayIds", NewsKey = "DamageNews";

std::vector<std::string> List(const std::string& key) {
    std::vector<std::string> list;
    std::string error;
    ReadValue(FromJson(Preferences::Text(key, "[]"), error), list);
    return list;
}

// False: the list holds it already.
bool AddTo(const std::string& key, const std::string& entry) {
    auto list = List(key);
    bool isNew = AddOnce(list, entry);
    if (isNew) Preferences::Set(key, WriteValue(list).ToText());
    return isNew;
}
}  // namespace

namespace DamagedRecords {
void Add(const StoredRecord& record, const std::string& storedText) {
    std::string aside = std::string(Layouts::Home) + "/Damaged/" + record.Key;
    if (!storedText.empty() && !Preferences::Has(aside)) Preferences::Set(aside, storedText);
    AddTo(NamesKey, record.Name);
    Preferences::Set(NewsKey, 1);
}

bool FindAgain(const std::string& key) {
    auto isSpoiled = [&key](const std::string& other) {
        if (other.size() != key.size()) return false;
        int changed = 0;
        for (size_t i = 0; i < key.size(); i++) changed += key[i] != other[i];
        return changed == 1;
    };
    auto keys = Preferences::Keys();
    auto found = std::ranges::find_if(keys, isSpoiled);
    if (found == keys.end()) return false;
    Preferences::Set(key, Preferences::Text(*found));
    Preferences::Delete(*found);
    LogError("[DatasaveManager] The record " + key + " lay under a damaged key");
    return true;
}

void AddStray(const std::string& what) {
    if (!AddTo(StraysKey, what)) return;
    Log("[DatasaveManager] The profile names what the game does not have: " + what);
    Preferences::Set(NewsKey, 1);
}

std::vector<std::string> Names() { return List(NamesKey); }

void Forget() { Preferences::Delete(NamesKey); }

bool TakeNews() {
    bool isNews = Preferences::Has(NewsKey);
    Preferences::Delete(NewsKey);
    Preferences::Flush();
    return isNews;
}
}  // namespace DamagedRecords
