#pragma once
#include "engine/world/Object.h"

// Makes the picture of a hit object flash white and shake for a moment.
void PlayHitAnimation(Object& picture);
