#pragma once
#include "framework/storage/SaveService.h"

// Finds the place and format in which records are stored, including those of the first versions.
namespace Layouts {
// Prefix of the keys of all records, unless the preference "SavePath" contains another one.
constexpr const char* DefaultPath = "com.brevix.quarlo.plenth";

// Return the storage in the device's preferences, which contains encrypted JSON: the current one, or the one with the
// key prefix `path`.
std::unique_ptr<SaveService> GetCurrentStorage();
std::unique_ptr<SaveService> GetStorageAt(const std::string& path);
// Whether the storage contains any record.
bool HasRecords(SaveService& service);
// Returns the storage of an earlier version if this device still has one, otherwise nullptr. The first versions stored
// records as files in `folder`; later ones in the preferences, with `folder` as key prefix.
std::unique_ptr<SaveService> FindOlderStorage(const std::string& folder);
// Records that all records have been moved to this storage. Must be saved together with the records.
void MarkAsCurrent(const SaveService& current);
}  // namespace Layouts
