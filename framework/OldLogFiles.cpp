#include "framework/OldLogFiles.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Time.h"
#include "framework/FileLog.h"
#include "framework/LocalTime.h"

namespace fs = std::filesystem;

namespace {
bool IsLogFile(const fs::path& path) {
    const std::vector<FileType> types = GetEnumValues<FileType>();
    return std::ranges::count(types, path.extension().string(), FileExtensionFromType) > 0;
}

// Returns the date at the start of a file name such as 20260301080000, or nullopt if there is none.
std::optional<DateTime> ParseCreationDate(const std::string& fileName) {
    constexpr size_t DateLength = 8;
    if (fileName.size() < DateLength) return {};
    DateTime date;
    std::string text = fileName.substr(0, 4) + "-" + fileName.substr(4, 2) + "-" + fileName.substr(6, 2);
    if (!FromText(text, date)) return {};
    return date;
}

// A creation date in the future means that the device's clock was ahead. Such a file is treated like an old one.
bool IsOld(DateTime creationDate) {
    constexpr int DaysKept = 3;
    const int ageInDays = (ToLocalTime(Clock::GetDeviceTime()) - creationDate).Days();
    return std::abs(ageInDays) >= DaysKept;
}
}  // namespace

void DeleteOldLogFiles(const std::string& folder) {
    std::error_code ignoredError;
    for (auto& entry : fs::directory_iterator(folder, ignoredError)) {
        if (!IsLogFile(entry.path())) continue;
        const std::optional<DateTime> creationDate = ParseCreationDate(entry.path().stem().string());
        if (!creationDate) continue;
        Log("Log File Created Date: " + creationDate->ToString("yyyy/MM/dd"));
        if (IsOld(*creationDate)) fs::remove(entry.path(), ignoredError);
    }
}
