#pragma once
#include "battle/fight/Human.h"
#include "engine/screen/Screen.h"

// What of the screens hides a fighter.
namespace Cover {
// All behind which one sees nothing.
std::vector<SeenBox> Panels();
// Whether some of him is behind that one.
bool IsOver(const SeenBox& panel, const Human& who);
bool IsMarker(const SeenBox& panel);
}  // namespace Cover
