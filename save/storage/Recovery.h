#pragma once
#include <string>
#include <vector>

class BaseDataSave;

// What can be done about a profile whose records no longer agree. Nothing here takes anything away.
namespace Recovery {
// Gives a record that had to begin anew what the others still know of it, before each repairs itself.
void RestoreFromOtherRecords(BaseDataSave& record);
// What the records name and no table has: "Pet 99".
std::vector<std::string> FindUnknownItems();
}  // namespace Recovery
