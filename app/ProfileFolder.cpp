#include "app/ProfileFolder.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/device/DataFolder.h"

namespace fs = std::filesystem;

namespace {
std::error_code GetLastSystemError() { return {errno, std::generic_category()}; }

// Returns the error that occurs when the file is opened for writing. A missing file is not an error.
std::error_code FindFileError(const std::string& path) {
    const int file = open(path.c_str(), O_RDWR);
    const bool isOpen = file != -1;
    if (isOpen) {
        close(file);
        return {};
    }
    const std::error_code error = GetLastSystemError();
    const bool isMissing = error == std::errc::no_such_file_or_directory;
    return isMissing ? std::error_code() : error;
}

// Creates the folder. Returns an error if the folder or the saved game in it is not writable.
std::error_code FindFolderError(const std::string& path) {
    std::error_code error;
    CreatePrivateFolder(path, error);
    if (error) return error;
    const bool isAccessible = access(path.c_str(), R_OK | W_OK | X_OK) == 0;
    if (!isAccessible) return GetLastSystemError();
    return FindFileError(path + "/preferences.db");
}
}  // namespace

std::string CreateProfileFolder(const std::string& path) {
    const std::error_code error = FindFolderError(path);
    return error ? "Cannot write to " + fs::absolute(path).string() + ": " + error.message() : "";
}
