#pragma once
#include "engine/base/Hold.h"

class Object;

// Activates an object, and deactivates it when the hold is released.
Hold ShowTemporarily(Object& object);
