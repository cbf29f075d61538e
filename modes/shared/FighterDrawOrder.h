#pragma once

// Returns the draw order of a rival or monster of this size. The player is drawn in front of fighters of similar size,
// but behind much smaller fighters, which would otherwise be hidden.
int GetFighterDrawOrder(float size);
