#include "app/ProfileFolder.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/device/DataFolder.h"

namespace fs = std::filesystem;

namespace {
// Returns the error that occurs when the file is opened for writing. A missing file is not an error.
std::error_code GetWriteError(const std::string& path) {
    int file = open(path.c_str(), O_RDWR);
    if (file == -1) return errno == ENOENT ? std::error_code() : std::error_code(errno, std::generic_category());
    close(file);
    return {};
}
}  // namespace

std::string CreateProfileFolder(const std::string& path) {
    std::error_code error;
    CreatePrivateFolder(path, error);
    if (!error && access(path.c_str(), R_OK | W_OK | X_OK) != 0) error = {errno, std::generic_category()};
    if (!error) error = GetWriteError(path + "/preferences.db");
    return error ? "Cannot write to " + fs::absolute(path).string() + ": " + error.message() : "";
}
