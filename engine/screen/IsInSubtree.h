#pragma once
#include "engine/world/Object.h"

// Whether `object` is `root` or one of its descendants. Returns false for nullptr.
inline bool IsInSubtree(const Object* object, const Object& root) {
    while (object && object != &root) object = object->Parent();
    return object;
}

// Whether the objects are the same, or one of them contains the other.
inline bool AreNested(const Object& first, const Object& second) {
    return IsInSubtree(&first, second) || IsInSubtree(&second, first);
}
