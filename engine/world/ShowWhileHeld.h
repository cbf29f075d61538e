#pragma once
#include "engine/base/ScopedHold.h"

class Object;

// Activates an object, and deactivates it when the hold is released.
ScopedHold ShowTemporarily(Object& object);
