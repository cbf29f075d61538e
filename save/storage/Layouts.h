#pragma once
#include "framework/storage/SaveService.h"

// Finds the storage of the records, including storages of earlier versions.
namespace Layouts {
// Prefix of the keys of all records, unless the preference "SavePath" contains another one.
constexpr const char* DefaultPath = "com.brevix.quarlo.plenth";

// Return a storage in the device's preferences, which contains encrypted JSON. `path` is the prefix of its keys.
std::unique_ptr<SaveService> OpenCurrentStorage();
std::unique_ptr<SaveService> OpenStorage(const std::string& keyPrefix);
// Whether the storage contains any record.
bool HasRecords(SaveService& storage);
// Returns the storage of an earlier version, or nullptr if this device has none. The first versions stored records as
// files in `legacyFolder`. Later versions stored them in the preferences, with `legacyFolder` as the key prefix.
std::unique_ptr<SaveService> FindLegacyStorage(const std::string& legacyFolder);
// Records that this storage contains all records. Must be saved together with them.
void MarkAsCurrentStorage(const SaveService& storage);
}  // namespace Layouts
