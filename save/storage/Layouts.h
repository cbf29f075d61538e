#pragma once
#include "framework/storage/SaveService.h"

// Where and how records are stored: today, and by the first versions.
namespace Layouts {
// What stands before the keys of all records, unless the preference "SavePath" says otherwise.
constexpr const char* Home = "com.brevix.quarlo.plenth";

// Enciphered JSON in the device's preferences.
std::unique_ptr<SaveService> Current();
// The first versions kept records in files of that folder, later ones in the preferences under its name. Returns what
// reads them if this device may hold such, which is only so at its first start; else nothing.
std::unique_ptr<SaveService> Older(const std::string& folder);
}  // namespace Layouts
