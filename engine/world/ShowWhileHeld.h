#pragma once
#include "engine/base/Hold.h"

class Object;

// Switches it on until the hold is given back.
Hold ShowWhileHeld(Object& what);
