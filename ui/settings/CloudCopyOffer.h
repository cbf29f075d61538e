#pragma once

// The menu offers the cloud copy by itself: once in a run of the game where part of the profile was lost, and once for
// each copy that holds up an upload of what was paid for.
namespace CloudCopyOffer {
// It has been fetched, and the player has not decided about it in the settings meanwhile.
bool IsDue();
void Open();
}  // namespace CloudCopyOffer
