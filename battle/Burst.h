#pragma once
#include "battle/Strike.h"
#include "engine/Template.h"

// A blast: strikes all around it once. It grows with `size`.
Overlap& Burst(const Template& effect, Point where, const Strike& strike, float size = 1);
// Flames or a storm: they strike again and again for some seconds.
Overlap& Ignite(const Template& effect, Point where, Strike strike, float size, float seconds);
