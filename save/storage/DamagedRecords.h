#pragma once
#include <string>
#include <vector>

struct StoredRecord;

// Keeps a list of damaged records and their original text. The records themselves were reset. The cloud save must not
// be replaced until the player has decided whether to restore it. Damaged lists are kept in the same way.
namespace DamagedRecords {
// Adds a record and keeps its stored text.
void Add(const StoredRecord& record, const std::string& storedText);
// Reports an item in a record that the game does not have, for example "Pet 99". The player is notified once for each
// item.
void AddUnknownItem(const std::string& name);
// Returns the names of the damaged records, in the order in which they were found.
std::vector<std::string> GetNames();
// Whether any of the player's records may be lost. The cloud save may still contain them.
bool HasPlayerRecords();
// Clears the list after the player has decided about the cloud save. The original texts are kept.
void Clear();
// Returns true once after damage was found, so that the game can notify the player.
bool TakeNotification();
}  // namespace DamagedRecords
