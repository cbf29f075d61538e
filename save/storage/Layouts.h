#pragma once
#include "framework/storage/SaveService.h"

// Opens the storage that contains the player's records. Today's storage is in the device's preferences. Earlier
// versions of the game stored the records in files or under other keys.
namespace Layouts {
// Prefix of the keys of all records, unless the preference "SavePath" contains another one.
constexpr const char* DefaultPath = "com.brevix.quarlo.plenth";

// Opens the storage of this version. Its records are encrypted JSON in the device's preferences.
std::unique_ptr<SaveService> OpenActiveSaveService();
// Opens a storage of the same kind. `keyPrefix` is the beginning of all its preference keys.
std::unique_ptr<SaveService> OpenSaveService(const std::string& keyPrefix);
// Whether the storage contains any record.
bool HasRecords(SaveService& saveService);
// Returns the storage of an earlier version, or nullptr if this device has none. The first versions stored records as
// files in `legacyFolder`. Later versions stored them in the preferences, with `legacyFolder` as the key prefix.
std::unique_ptr<SaveService> FindLegacySaveService(const std::string& legacyFolder);
// Makes OpenActiveSaveService() return this storage from now on, and marks older storages as obsolete. Must be saved in
// the same transaction as the records.
void SetActiveSaveService(const SaveService& saveService);
}  // namespace Layouts
