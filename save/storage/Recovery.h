#pragma once
#include <string>
#include <vector>

class BaseDataSave;

// Restores lost data of the saved game from other records.
namespace Recovery {
// Restores the data of a reset record as far as other records contain it. Call this before
// BaseDataSave::BringUpToDate().
void RestoreFromOtherRecords(BaseDataSave& damagedRecord);
// Returns all items in records that do not exist in any table, for example "Pet 99".
std::vector<std::string> FindUnknownItemNames();
}  // namespace Recovery
