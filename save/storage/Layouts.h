#pragma once
#include "framework/storage/SaveService.h"

// Opens the storage that contains the player's records. Today's storage is in the device's preferences. Earlier
// versions of the game stored the records in files or under other keys.
namespace Layouts {
// Prefix of the keys of all records, unless the preference "SavePath" contains another prefix.
constexpr const char* DefaultPath = "com.brevix.quarlo.plenth";

// Opens the storage of the current game version. The records are stored as encrypted JSON in the device's preferences.
std::unique_ptr<SaveService> OpenActiveSaveService();
// Opens a storage for encrypted JSON records in the device's preferences. The preference key of each record starts with
// `keyPrefix`.
std::unique_ptr<SaveService> OpenSaveService(const std::string& keyPrefix);
// Whether the storage contains any record.
bool HasRecords(SaveService& saveService);
// Returns the storage of an earlier version, or nullptr if this device has none. The first versions stored records as
// files in `legacyFolder`. Later versions stored them in the preferences, with `legacyFolder` as the key prefix.
std::unique_ptr<SaveService> FindLegacySaveService(const std::string& legacyFolder);
// Makes OpenActiveSaveService() return this storage from now on, and marks the storages of earlier versions as
// obsolete. Must be called in the transaction that saves the records.
void SetActiveSaveService(const SaveService& saveService);
}  // namespace Layouts
