#pragma once
#include "framework/storage/SaveService.h"

// Finds the storage of the records, including storages of earlier versions.
namespace Layouts {
// Prefix of the keys of all records, unless the preference "SavePath" contains another one.
constexpr const char* DefaultPath = "com.brevix.quarlo.plenth";

// Return a storage in the device's preferences, which contains encrypted JSON. `path` is the prefix of its keys.
std::unique_ptr<SaveService> GetCurrentStorage();
std::unique_ptr<SaveService> GetStorageAt(const std::string& path);
// Whether the storage contains any record.
bool HasRecords(SaveService& service);
// Returns the storage of an earlier version, or nullptr if this device has none. The first versions stored records as
// files in `folder`. Later versions stored them in the preferences, with `folder` as the key prefix.
std::unique_ptr<SaveService> FindOlderStorage(const std::string& folder);
// Records that this storage contains all records. Must be saved together with them.
void MarkAsCurrent(const SaveService& current);
}  // namespace Layouts
