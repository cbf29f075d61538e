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
// Call this before granting goods. If the cloud save conflicts with the saved game on this device, asks the player to
// choose one of them first, because the other one would not contain the goods. Returns true if the caller has to stop
// because of the conflict. If the conflict turns out to be resolved already, calls `retryIfResolved` as soon as this is
// known.
bool AskToResolveSaveConflict(std::function<void()> retryIfResolved);
}  // namespace CloudSaveOffer
