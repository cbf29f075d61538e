#pragma once

// Returns the draw order of a rival or monster of this size. The player is drawn above fighters of similar size, to be
// easy to find, but below much smaller fighters, which would otherwise be hidden.
int GetFighterDrawOrder(float size);
