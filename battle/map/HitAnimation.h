#pragma once
#include "engine/world/Object.h"

// A thing on the map shows that it was hit: its picture flashes white and rocks.
void PlayHitAnimation(Object& picture);
