#pragma once
#include <string>
#include <vector>

struct StoredRecord;

// Stores the names and original texts of damaged records, which were reset. The game must not replace the cloud save
// until the player has decided whether to restore it.
namespace DamagedRecords {
// Adds a damaged record and stores its original text.
void Add(const StoredRecord& record, const std::string& originalText);
// Reports an unknown item in a record, for example "Pet 99". The player is notified once for each item.
void AddUnknownItem(const std::string& itemName);
// Returns the names of the damaged records, in the order in which they were found.
std::vector<std::string> GetRecordNames();
// Whether any of the player's records may be lost. In this case, the cloud save may still contain them.
bool HasLostSavedData();
// Clears the list of damaged records after the player has decided whether to restore the cloud save. The original texts
// of the records stay stored.
void Clear();
// Returns whether the player must be notified of damage. Resets the notification, so that it is shown only once.
bool ConsumeDataLossNotification();
}  // namespace DamagedRecords
