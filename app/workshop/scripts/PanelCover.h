#pragma once
#include "battle/fight/Human.h"
#include "engine/screen/Screen.h"

// What of the screens hides a fighter.
namespace PanelCover {
// All behind which one sees nothing.
std::vector<VisibleBox> GetOpaquePanels();
// Whether some of him is behind that one.
bool Hides(const VisibleBox& panel, const Human& fighter);
bool IsEnemyMarker(const VisibleBox& panel);
}  // namespace PanelCover
