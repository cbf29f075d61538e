#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Hold.h"

EVENT(ProfileFolderRecreated,
      1011)  // somebody had deleted the folder; who keeps a file of his own there writes it again

// What the device keeps between runs: texts and numbers by key, in one file and its twin.
namespace Preferences {

// Reads the file, or begins it. False: it cannot be opened or mended, or another game holds it; nothing has changed,
// and from now on nothing outlasts the program.
bool Open(const std::string& path);
void Close();
// Where the file lies, and beside it all else that the device keeps; empty while none is open.
std::string GetFolder();
bool IsOpen();
// Whether both files were damaged, in this run or an earlier one, and some of it may be missing; until somebody has
// seen to that and forgets it.
bool WasDamaged();
void ClearDamageFlag();

std::string GetText(const std::string& key, const std::string& defaultValue = "");
double GetNumber(const std::string& key, double defaultValue = 0);
bool HasKey(const std::string& key);
// All keys that begin so, in order.
std::vector<std::string> GetKeys(const std::string& prefix = "");

// Changes are in memory until the next Flush.
void Set(const std::string& key, const std::string& value);
void Set(const std::string& key, double value);
void Delete(const std::string& key);

// Writes all changes or none. False: it failed and was reported; they stay in memory and go with the next one.
bool Flush();
// Until the hold ends, nothing is written, and then everything at once: a price and its goods, a claim and its mark.
// A hold within a hold joins it.
Hold BeginTransaction();
// Whether the last write failed, so that changes are in memory only.
bool HasUnsavedChanges();

// For tests and scripts: another program holds the file when it is opened, or nothing can be written to it.
enum class SimulatedFailure { None, Locked, Full };
void SimulateFailure(SimulatedFailure failure);

// Neither the n-th write from now nor any after it reaches the file, as if the program had been killed inside it.
// `onCrash` may end the program there; else it goes on. For tests; Open() starts anew.
void SimulateCrashInWrite(
    int writeNumber, std::function<void()> onCrash = [] {});
bool HasSimulatedCrash();
// From now on nothing reaches the file, though all seems well: for a copy of the program that only tries something.
void DisableWriting();

}  // namespace Preferences
