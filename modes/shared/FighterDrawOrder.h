#pragma once

// Returns the draw order of a rival or monster of this size. Only fighters that are much smaller than the player are
// drawn in front of the player, so that they remain visible.
int GetFighterDrawOrder(float fighterSize);
