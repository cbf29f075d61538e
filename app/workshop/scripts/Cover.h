#pragma once
#include "battle/fight/Human.h"
#include "engine/screen/Screen.h"

// What of the screens hides a fighter.
namespace Cover {
// All behind which one sees nothing.
std::vector<VisibleBox> Panels();
// Whether some of him is behind that one.
bool IsOver(const VisibleBox& panel, const Human& who);
bool IsMarker(const VisibleBox& panel);
}  // namespace Cover
