#pragma once
#include <functional>

// The menu offers the cloud copy by itself, at each start of the game until he has chosen: while part of the profile is
// lost, or where another device has stored it.
namespace CloudSaveOffer {
// It has been fetched, and the player has not decided about it in the settings meanwhile.
bool IsDue();
// False: this version of the game cannot read the copy, and he is told so.
bool ShowOffer();
// Whoever gets something must know in which progress it comes. True: he has yet to choose, and is asked now; if there
// turns out to be nothing to choose from, he goes on. Who cannot choose now is told why.
bool AskBeforeGranting(std::function<void()> callback);
}  // namespace CloudSaveOffer
