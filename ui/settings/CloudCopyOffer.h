#pragma once

// The menu offers the cloud copy by itself: once in a run of the game where part of the profile was lost, and once for
// each copy that is in the way of an upload.
namespace CloudCopyOffer {
// It has been fetched, and the player has not decided about it in the settings meanwhile.
bool IsDue();
void Open();
// Whoever buys something must know in which progress it comes. True: he has yet to choose, and is asked now.
bool ComesFirst();
}  // namespace CloudCopyOffer
