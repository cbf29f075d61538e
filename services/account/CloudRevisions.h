#pragma once
#include <string>

// IDs for the revisions of cloud saves. Each upload creates a new revision. Its ID consists of the ID of a branch and
// the time of the upload. A branch is the history of one profile on one device. The game replaces cloud saves of its
// own branch automatically, and asks the player before it replaces any other.
namespace CloudRevisions {

// Creates the revision ID for the next upload.
std::string CreateRevisionId();
// Returns the revision ID of the signed-in account's cloud save, as last reported by the server. Returns an empty
// string if there is no cloud save.
std::string GetCloudRevisionId();
void SetCloudRevisionId(const std::string& accountId, const std::string& revisionId);
// Whether the game can replace the cloud save with this revision ID without asking the player. This is the case if this
// profile has uploaded the cloud save, or if the player has already decided about it.
bool CanReplaceCloudSaveSilently(const std::string& revisionId);
// Records that the player has chosen between the profile and the cloud save with this revision ID.
void MarkConflictAsResolved(const std::string& revisionId);
// After this call, the game asks the player before it replaces any existing cloud save, except for the cloud save with
// the ID `replaceableRevisionId`.
void StartNewRevisionHistory(const std::string& replaceableRevisionId = "");
// Called when the player has signed in to a linked account. If another linked account was used on this device before,
// the game will ask the player before it replaces this account's cloud save.
void HandleSignInToLinkedAccount(bool hasSwitchedAccount);

}  // namespace CloudRevisions
