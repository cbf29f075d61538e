#pragma once
#include "engine/world/Object.h"

// Whether `object` is `root` or one of its descendants. Returns false for nullptr.
inline bool IsInSubtree(const Object* object, const Object& root) {
    while (object && object != &root) object = object->Parent();
    return object;
}
