/*
 * Reads, replaces and lists files, and creates temporary folders. WriteFile() first writes the
 * whole content to a second file ending in ".new" and renames it over the target only if that
 * worked, so a failed write leaves the target as it was. The session folder is created on the
 * first request, and later calls share its path.
 */
#include "engine/base/Files.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

std::optional<std::string> ReadFile(const std::string& path) {
    std::ifstream in(path, std::ios::binary);
    if (!in || fs::is_directory(path)) return {};
    std::ostringstream text;
    text << in.rdbuf();
    return std::move(text).str();
}

namespace {
// Creates the folder of a file if it does not exist. Ignores errors, because the attempt to open the file reports them.
void CreateParentFolder(const std::string& filePath) {
    std::error_code ignoredError;
    fs::create_directories(fs::path(filePath).parent_path(), ignoredError);
}

bool OverwriteFile(const std::string& path, const std::string& content) {
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    file << content;
    // Closing writes out what is still buffered, so that an error such as a full disk shows in the
    // state returned below.
    file.close();
    return bool(file);
}
}  // namespace

bool WriteFile(const std::string& path, const std::string& content) {
    CreateParentFolder(path);
    // In the same folder as the target, because a rename cannot cross file systems.
    const std::string temporaryPath = path + ".new";
    if (!OverwriteFile(temporaryPath, content)) return false;
    std::error_code renameError;
    fs::rename(temporaryPath, path, renameError);
    return !renameError;
}

std::string CreateTemporaryFolder() {
    std::string folder = fs::temp_directory_path() / "game-XXXXXX";
    if (!mkdtemp(folder.data()))
        throw std::runtime_error("cannot create a folder in " + fs::temp_directory_path().string());
    return folder;
}

const std::string& GetSessionTemporaryFolder() {
    static const std::string folder = [] {
        // Runs on std::quick_exit, which destroys no static objects, so the path can still be read
        // then.
        std::at_quick_exit([] { fs::remove_all(GetSessionTemporaryFolder()); });
        return CreateTemporaryFolder();
    }();
    return folder;
}

std::vector<std::string> ListFiles(const std::string& folder, const std::string& suffix) {
    std::vector<std::string> found;
    std::error_code error;
    // A missing folder gives an empty list. An error on the way ends the loop and keeps the files
    // found so far.
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (entry->is_regular_file() && entry->path().string().ends_with(suffix))
            found.push_back(entry->path().string());
    std::sort(found.begin(), found.end());
    return found;
}
