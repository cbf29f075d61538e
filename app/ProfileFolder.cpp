#include "app/ProfileFolder.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/device/DataFolder.h"

namespace fs = std::filesystem;

namespace {
std::error_code GetLastSystemError() { return {errno, std::generic_category()}; }

// Returns an error if the file exists but cannot be read and written.
std::error_code FindAccessError(const std::string& path) {
    const std::error_code noError;
    const int file = open(path.c_str(), O_RDWR);
    const bool isOpen = file != -1;
    if (isOpen) {
        close(file);
        return noError;
    }
    const std::error_code error = GetLastSystemError();
    const bool isMissing = error == std::errc::no_such_file_or_directory;
    return isMissing ? noError : error;
}

// Creates the folder. Returns an error if the folder or the saved game in it is not writable.
std::error_code FindFolderError(const std::string& path) {
    std::error_code error;
    CreatePrivateFolder(path, error);
    if (error) return error;
    const bool isAccessible = access(path.c_str(), R_OK | W_OK | X_OK) == 0;
    if (!isAccessible) return GetLastSystemError();
    return FindAccessError(path + "/preferences.db");
}
}  // namespace

std::string CreateProfileFolder(const std::string& path) {
    const std::error_code error = FindFolderError(path);
    return error ? "Cannot write to " + fs::absolute(path).string() + ": " + error.message() : "";
}
