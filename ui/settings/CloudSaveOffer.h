#pragma once
#include <functional>

// Offers the cloud save in the menu if it conflicts with the saved game on this device. This happens if records were
// damaged or if another device has uploaded a save. The offer is repeated at each start of the game until the player
// has chosen.
namespace CloudSaveOffer {
// Whether a conflicting cloud save was downloaded and the player has not chosen a save yet.
bool HasConflictingSave();
// Opens the dialog in which the player chooses a save. Returns false and shows a toast if this version of the game
// cannot read the cloud save.
bool OpenConflictDialog();
// Asks the player to choose a save before goods are granted, because the other save would not contain the goods.
// Returns false if there is no conflict. Otherwise, returns true, and calls `onResolved` if the conflict turns out to
// be resolved.
bool AskToResolveConflict(std::function<void()> onResolved);
}  // namespace CloudSaveOffer
