#include "engine/device/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/MirroredDatabase.h"

namespace {
namespace fs = std::filesystem;

std::string path;
Hold locked;                              // prevents other instances of the game from using the file
std::unique_ptr<MirroredDatabase> files;  // null if the file could not be opened
MirroredDatabase::Texts entries;
std::set<std::string> changed;  // keys changed since the last successful write
int together = 0;               // number of open transactions
int diesIn = 0;                 // number of writes until the simulated crash; 0 = never
std::function<void()> death;
bool dead = false;
bool isTrial = false;  // writing is disabled
bool isBehind = false;
Preferences::SimulatedFailure trouble = Preferences::SimulatedFailure::None;
Hold rival;  // simulated lock of another instance

// Locks the profile for this instance of the game. Throws if another instance uses it.
Hold Lock() {
    int lock = open((path + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0) throw std::runtime_error("its folder cannot be written to");
    Hold unlocking([lock] { close(lock); });
    if (flock(lock, LOCK_EX | LOCK_NB) != 0) throw std::runtime_error("another game holds it");
    return unlocking;
}

// Handles a profile that was deleted while it was open: SQLite would continue to write to the deleted file. The first
// write fails, so that the player is informed. The next one creates a new file.
void ReplaceIfGone() {
    if (!files->HasFileMoved()) return;
    if (!isBehind || fs::exists(path)) throw std::runtime_error("the file is gone");
    fs::create_directories(Preferences::GetFolder());
    files->RecreateFile();
    On::ProfileFolderRecreated.Post();
}

void WriteChanges() {
    if (trouble == Preferences::SimulatedFailure::Full) throw std::runtime_error("the disk is full");
    ReplaceIfGone();
    dead = diesIn > 0 && --diesIn == 0;
    if (dead) return death();
    files->Write(changed);
}
}  // namespace

namespace Preferences {

bool Open(const std::string& newPath) {
    Close();
    path = newPath;
    try {
        if (trouble == SimulatedFailure::Locked && !rival) rival = Lock();
        locked = Lock();
        files = std::make_unique<MirroredDatabase>(path, entries);
        return true;
    } catch (const std::exception& e) {
        LogError("[Preferences] Nothing can be kept: " + path + ": " + e.what());
    }
    entries.clear();
    locked.Release();
    return false;
}

std::string GetFolder() { return fs::path(path).parent_path(); }

void Close() {
    files = nullptr;
    locked.Release();
    path.clear();
    entries.clear();
    changed.clear();
    diesIn = 0;
    dead = isBehind = false;
}

bool IsOpen() { return files != nullptr; }
bool WasDamaged() { return HasKey(MirroredDatabase::DamageKey); }
void ClearDamageFlag() { Delete(MirroredDatabase::DamageKey); }
bool HasUnsavedChanges() { return isBehind; }

void SimulateFailure(SimulatedFailure with) {
    trouble = with;
    rival.Release();
}

std::string GetText(const std::string& key, const std::string& defaultValue) {
    auto entry = entries.find(key);
    return entry == entries.end() ? defaultValue : entry->second;
}

double GetNumber(const std::string& key, double defaultValue) {
    double number;
    return HasKey(key) && Value(GetText(key)).ToNumber(number) ? number : defaultValue;
}

bool HasKey(const std::string& key) { return entries.contains(key); }

std::vector<std::string> GetKeys(const std::string& prefix) {
    std::vector<std::string> keys;
    for (auto entry = entries.lower_bound(prefix); entry != entries.end() && entry->first.starts_with(prefix); entry++)
        keys.push_back(entry->first);
    return keys;
}

void Set(const std::string& key, const std::string& value) {
    auto entry = entries.find(key);
    if (entry != entries.end() && entry->second == value) return;
    entries[key] = value;
    changed.insert(key);
}

void Set(const std::string& key, double value) { Set(key, Value(value).ToText()); }

void Delete(const std::string& key) {
    if (entries.erase(key)) changed.insert(key);
}

bool Flush() {
    if (together > 0 || changed.empty() || isTrial) return true;
    if (!files || dead) return false;
    try {
        WriteChanges();
        isBehind = false;
    } catch (const std::exception& e) {
        LogError(std::string("[Preferences] Not written, kept for the next time: ") + e.what());
        isBehind = true;
    }
    if (isBehind || dead) return false;
    changed.clear();
    return true;
}

Hold BeginTransaction() {
    together++;
    return Hold([] {
        together--;
        Flush();
    });
}

void SimulateCrashInWrite(int writeNumber, std::function<void()> onCrash) {
    diesIn = writeNumber;
    death = std::move(onCrash);
}
bool HasSimulatedCrash() { return dead; }
void DisableWriting() { isTrial = true; }

}  // namespace Preferences
