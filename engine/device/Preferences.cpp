#include "engine/device/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/device/TwinFiles.h"

namespace {
namespace fs = std::filesystem;

std::string path;
Hold locked;                       // for this game alone
std::unique_ptr<TwinFiles> files;  // none while they cannot be opened
TwinFiles::Texts entries;
std::set<std::string> changed;  // keys, since the last write that succeeded
int together = 0;               // holds that put the next write off
int diesIn = 0;                 // so many writes; 0: never
std::function<void()> death;
bool dead = false;
bool isTrial = false;  // of a copy of the program: nothing is to stay
bool isBehind = false;
Preferences::Trouble trouble = Preferences::Trouble::None;
Hold rival;  // another game's lock, while there shall be one

// One game at a time begins, mends and writes a profile: two would overwrite each other.
Hold Lock() {
    int lock = open((path + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock < 0) throw std::runtime_error("its folder cannot be written to");
    Hold unlocking([lock] { close(lock); });
    if (flock(lock, LOCK_EX | LOCK_NB) != 0) throw std::runtime_error("another game holds it");
    return unlocking;
}

// Somebody has deleted the file, and SQLite would go on writing to one without a name. The player is told, and when he
// tries again a new one begins.
void ReplaceIfGone() {
    if (!files->HaveMoved()) return;
    if (!isBehind || fs::exists(path)) throw std::runtime_error("the file is gone");
    fs::create_directories(Preferences::Folder());
    files->BeginAgain();
    On::FolderRenewed.Post();
}

void WriteChanges() {
    if (trouble == Preferences::Trouble::Full) throw std::runtime_error("the disk is full");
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
        if (trouble == Trouble::Locked && !rival) rival = Lock();
        locked = Lock();
        files = std::make_unique<TwinFiles>(path, entries);
        return true;
    } catch (const std::exception& e) {
        LogError("[Preferences] Nothing can be kept: " + path + ": " + e.what());
    }
    entries.clear();
    locked.Release();
    return false;
}

std::string Folder() { return fs::path(path).parent_path(); }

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
bool WasDamaged() { return Has(TwinFiles::DamageKey); }
void ForgetDamage() { Delete(TwinFiles::DamageKey); }
bool IsBehind() { return isBehind; }

void Spoil(Trouble with) {
    trouble = with;
    rival.Release();
}

std::string Text(const std::string& key, const std::string& fallback) {
    auto entry = entries.find(key);
    return entry == entries.end() ? fallback : entry->second;
}

double Number(const std::string& key, double fallback) {
    double number;
    return Has(key) && Value(Text(key)).ToNumber(number) ? number : fallback;
}

bool Has(const std::string& key) { return entries.contains(key); }

std::vector<std::string> Keys(const std::string& beginning) {
    std::vector<std::string> keys;
    for (auto entry = entries.lower_bound(beginning); entry != entries.end() && entry->first.starts_with(beginning);
         entry++)
        keys.push_back(entry->first);
    return keys;
}

void Set(const std::string& key, const std::string& text) {
    auto entry = entries.find(key);
    if (entry != entries.end() && entry->second == text) return;
    entries[key] = text;
    changed.insert(key);
}

void Set(const std::string& key, double number) { Set(key, Value(number).ToText()); }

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

Hold Together() {
    together++;
    return Hold([] {
        together--;
        Flush();
    });
}

void DieInWrite(int n, std::function<void()> how) {
    diesIn = n;
    death = std::move(how);
}
bool HasDied() { return dead; }
void StopWriting() { isTrial = true; }

}  // namespace Preferences
