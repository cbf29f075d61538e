#pragma once
#include "engine/base/Hold.h"

class Object;

// Activates an object until the hold is released.
Hold ShowWhileHeld(Object& object);
