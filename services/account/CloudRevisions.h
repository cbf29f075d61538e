#pragma once
#include <string>

// IDs for the revisions of cloud saves. Each upload creates a new revision. The revision ID consists of the ID of a
// branch and the time of the upload. A branch is the history of one profile on one device. The game automatically
// replaces a cloud save of its own branch. Before the game replaces a cloud save of another branch, it asks the player.
namespace CloudRevisions {

// Creates the revision ID for the next upload.
std::string CreateRevisionId();
// Returns the revision ID of the signed-in account's cloud save, as last reported by the server. Returns an empty
// string if there is no cloud save.
std::string GetCloudRevisionId();
void SetCloudRevisionId(const std::string& accountId, const std::string& revisionId);
// Whether this profile has uploaded the account's cloud save, or the player has already chosen between the two. Also
// true if there is no cloud save. Otherwise, the cloud save may contain progress that the profile lacks.
bool IsCloudSaveKnown();
// Records that the player has chosen between the profile and a cloud save. `revisionId` is the revision ID of this
// cloud save.
void MarkConflictAsResolved(const std::string& revisionId);
// After this call, the game asks the player before it replaces any existing cloud save, except for the cloud save with
// the ID `replaceableRevisionId`.
void StartNewRevisionHistory(const std::string& replaceableRevisionId = "");
// Called when the player has signed in to a linked account. If another linked account was used on this device before,
// the game will ask the player before it replaces this account's cloud save.
void HandleSignInToLinkedAccount(bool hasSwitchedAccount);

}  // namespace CloudRevisions
