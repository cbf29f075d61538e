#pragma once
#include "engine/world/Object.h"

// Whether it is that object, or hangs below it.
inline bool IsWithin(const Object* o, const Object& in) {
    while (o && o != &in) o = o->Parent();
    return o;
}
