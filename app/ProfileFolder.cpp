#include "app/ProfileFolder.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>

#include "engine/device/DataFolder.h"

namespace fs = std::filesystem;

namespace {
// Whatever happens meanwhile, `to` is whole or not there.
bool Move(const fs::path& from, const fs::path& to) {
    std::error_code fault;
    fs::rename(from, to, fault);
    if (!fault) return true;

    fs::path beside = to.string() + ".new";  // on another disk
    fs::remove_all(beside, fault);
    fs::copy(from, beside, fs::copy_options::recursive, fault);
    if (!fault) fs::rename(beside, to, fault);
    if (fault) return false;
    fs::remove_all(from, fault);  // else it is moved once more when the new one has gone
    return true;
}

// In a checkout that several people use, the others have games of their own.
bool IsOwn(const std::string& folder) {
    struct stat about {};
    return stat(folder.c_str(), &about) == 0 && about.st_uid == geteuid();
}

// A profile may have been copied from where nobody can write.
std::error_code FaultOfFile(const std::string& path) {
    int file = open(path.c_str(), O_RDWR);
    if (file == -1) return errno == ENOENT ? std::error_code() : std::error_code(errno, std::generic_category());
    close(file);
    return {};
}
}  // namespace

std::string ProfileFolder(const std::string& dataFolder, const std::string& oldPlace) {
    if (dataFolder.empty()) return oldPlace;
    fs::path place = fs::path(dataFolder) / "profile";
    std::error_code none;
    if (fs::exists(place, none) || !IsOwn(oldPlace)) return place;
    return Move(oldPlace, place) ? place.string() : oldPlace;
}

std::string FaultOfProfile(const std::string& folder) {
    std::error_code fault;
    MakePrivateFolder(folder, fault);
    if (!fault && access(folder.c_str(), R_OK | W_OK | X_OK) != 0) fault = {errno, std::generic_category()};
    if (!fault) fault = FaultOfFile(folder + "/preferences.db");
    return fault ? "Nothing can be kept in " + fs::absolute(folder).string() + ": " + fault.message() : "";
}
