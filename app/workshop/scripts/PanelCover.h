#pragma once
#include "battle/fight/Human.h"
#include "engine/screen/Screen.h"

// Checks whether panels cover fighters.
namespace PanelCover {
// Returns all visible panels that hide the objects behind them, from back to front.
std::vector<VisibleBox> GetOpaquePanels();
// Whether the panel covers a part of the fighter's body.
bool CoversFighter(const VisibleBox& panel, const Human& fighter);
bool IsEnemyDistanceMarker(const VisibleBox& panel);
}  // namespace PanelCover
