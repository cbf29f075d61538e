#pragma once
#include "engine/world/Object.h"

// Whether it is that object, or hangs below it.
inline bool IsInSubtree(const Object* object, const Object& root) {
    while (object && object != &root) object = object->Parent();
    return object;
}
