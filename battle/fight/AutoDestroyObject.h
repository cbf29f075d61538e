#pragma once
#include "engine/world/Pool.h"

// Releases its object `Exit` seconds after the activation. Used for shots, blasts and effects.
//
// Usage in a template:
//
//     Effect/Puff   particles=Vanish  AutoDestroyObject 1
class AutoDestroyObject : public Component {
public:
    float Exit = 10;  // seconds
    FIELDS(Exit)

protected:
    void OnEnable() override { Pool::ReleaseAfter(Owner(), Exit); }
};
