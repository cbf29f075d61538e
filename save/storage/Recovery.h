#pragma once
#include <string>
#include <vector>

class BaseDataSave;

// Repairs a saved game whose records contradict each other, without removing anything.
namespace Recovery {
// Restores a record that was reset, as far as other records contain its data. Call this before BaseDataSave::Fix().
void RestoreFromOtherRecords(BaseDataSave& record);
// Returns all items in records that no table contains, for example "Pet 99".
std::vector<std::string> FindUnknownItems();
}  // namespace Recovery
