#pragma once
#include "framework/storage/SaveService.h"

// Where and how records are stored: today, and by the first versions.
namespace Layouts {
// What stands before the keys of all records, unless the preference "SavePath" says otherwise.
constexpr const char* DefaultPath = "com.brevix.quarlo.plenth";

// Enciphered JSON in the device's preferences: where they lie today, or under that path.
std::unique_ptr<SaveService> GetCurrentStorage();
std::unique_ptr<SaveService> GetStorageAt(const std::string& path);
// Whether any record is stored there.
bool HasRecords(SaveService& service);
// The first versions kept records in files of that folder, later ones in the preferences under its name. Returns what
// reads them if this device still holds such; else nothing.
std::unique_ptr<SaveService> FindOlderStorage(const std::string& folder);
// Notes that all records lie there now, so that nobody looks for older ones again. To be written along with them.
void MarkAsCurrent(const SaveService& current);
}  // namespace Layouts
