#pragma once
#include <string>

#include "engine/base/Hold.h"

// What the device keeps between runs: texts and numbers by key, in one file.
namespace Preferences {

// Reads the file, or begins it. A damaged one is kept beside a new one, which gets all that can still be read, and is
// reported. False: it cannot be opened, or another game holds it; from now on nothing outlasts the program.
bool Open(const std::string& path);
void Close();
// Where the file lies, and beside it all else that the device keeps; empty while none is open.
std::string Folder();
bool IsOpen();
// Whether Open had to begin a new file.
bool WasDamaged();

std::string Text(const std::string& key, const std::string& fallback = "");
double Number(const std::string& key, double fallback = 0);
bool Has(const std::string& key);

// Changes are in memory until the next Flush.
void Set(const std::string& key, const std::string& text);
void Set(const std::string& key, double number);
void Delete(const std::string& key);

// Writes all changes or none. False: it failed and was reported; they stay in memory and go with the next one.
bool Flush();
// Until the hold ends, nothing is written, and then everything at once: a price and its goods, a claim and its mark.
// A hold within a hold joins it.
Hold Together();
// Whether the last write failed, so that changes are in memory only.
bool IsBehind();

// For tests and scripts: another program holds the file when it is opened, or nothing can be written to it.
enum class Trouble { None, Locked, Full };
void Spoil(Trouble trouble);

// The n-th write from now ends halfway and none after it reaches the file, as if the program had been killed inside
// it. For tests; Open() starts anew.
void DieInWrite(int n);
bool HasDied();

}  // namespace Preferences
