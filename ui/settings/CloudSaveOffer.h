#pragma once
#include <functional>

// Offers the cloud save in the menu if it conflicts with the saved game on this device. This happens if the saved game
// was damaged or if another device has uploaded a save. The offer is repeated at each start of the game until the
// player has chosen.
namespace CloudSaveOffer {
// Whether a conflicting cloud save was downloaded and the player has not chosen a save yet.
bool HasDownloadedSave();
// Opens the dialog in which the player chooses a save. Returns false and shows a toast if this version of the game
// cannot read the cloud save.
bool OpenConflictDialog();
// Call this before granting goods, and grant the goods only if this function returns false. Returns true if the cloud
// save conflicts with the saved game on this device. The player then has to choose one of the two saves first, because
// the other save would not contain the goods. If the server reports that the conflict no longer exists, calls
// `retryIfResolved` instead of asking the player.
bool AskToResolveSaveConflict(std::function<void()> retryIfResolved);
}  // namespace CloudSaveOffer
