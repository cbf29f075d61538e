#pragma once
#include <string>
#include <vector>

struct StoredRecord;

// The records that could not be read. They began anew, and what was stored of them is kept aside. Until the player
// decides about his cloud copy, nothing may replace that copy. What was stored of a damaged list is kept aside in the
// same way.
namespace DamagedRecords {
// Notes one, and keeps its text.
void Add(const StoredRecord& record, const std::string& storedText);
// Notes that a record names something that the game does not have: "Pet 99". The player is told of each once.
void AddUnknownItem(const std::string& name);
// Their names, in the order in which they were found.
std::vector<std::string> GetNames();
// Whether something of the player's is lost, or may be where both files of the profile were damaged. His cloud copy may
// still have it.
bool HasPlayerRecords();
// The player has decided. The texts stay.
void Clear();
// Whether the player still has to be told; true once.
bool TakeNotification();
}  // namespace DamagedRecords
