#pragma once
#include <string>

// Marks that identify cloud saves. A mark consists of a branch, which is the history of one profile on one device, and
// the time of the upload. So a device recognizes its own cloud saves, even if the server's response was lost, and asks
// the player before it replaces any other.
namespace CloudMarks {

// Creates the mark for the next upload.
std::string CreateMark();
// Returns the mark of the signed-in account's cloud save, as last reported by the server. Empty if there is no cloud
// save.
std::string GetStoredMark();
void SetStoredMark(const std::string& account, const std::string& mark);
// Whether the cloud save with this mark can be replaced without asking: it belongs to this branch, or the player has
// already decided about it.
bool CanReplace(const std::string& mark);
// Records that the player has chosen between the profile and the cloud save with this mark.
void MarkAsDecided(const std::string& mark);
// Starts a new branch, because another profile has replaced the previous one. Only the cloud save with `knownMark` can
// then be replaced without asking.
void StartBranch(const std::string& knownMark = "");
// Called when the player has signed in to a linked account. Starts a new branch if another linked account was used here
// before, so that the game asks the player before it replaces this account's cloud save.
void HandleAccountChange(bool isDifferentAccount);

}  // namespace CloudMarks
