#pragma once

// Where part of the profile was lost, the menu offers the cloud copy by itself, once in a run of the game.
namespace CloudCopyOffer {
// It has been fetched, and the player has not decided about it in the settings meanwhile.
bool IsDue();
void Open();
}  // namespace CloudCopyOffer
