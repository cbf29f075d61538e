#pragma once
#include <string>

// Marks that identify cloud saves. A mark consists of a branch and the time of the upload. A branch is the history of
// one profile on one device. A device can replace cloud saves of its own branch, and asks the player before it replaces
// any other.
namespace CloudMarks {

// Creates the mark for the next upload.
std::string CreateRevisionId();
// Returns the mark of the signed-in account's cloud save, as last reported by the server. Returns an empty text if
// there is no cloud save.
std::string GetCloudRevisionId();
void SetCloudRevisionId(const std::string& accountId, const std::string& revisionId);
// Whether the game can replace the cloud save with this mark without asking the player. This is the case if the mark
// belongs to this branch, or if the player has already decided about it.
bool CanReplaceCloudSave(const std::string& revisionId);
// Records that the player has chosen between the profile and the cloud save with this mark.
void MarkConflictAsResolved(const std::string& revisionId);
// Starts a new branch. After that, the game asks the player before it replaces an existing cloud save, except for the
// one with `knownRevisionId`.
void StartRevisionBranch(const std::string& knownRevisionId = "");
// Called when the player has signed in to a linked account. Starts a new branch if another linked account was used on
// this device before, so that the game asks the player before it replaces this account's cloud save.
void HandleAccountChange(bool isDifferentAccount);

}  // namespace CloudMarks
