#pragma once
#include "engine/world/Pool.h"

// Gives its object back a while after it was switched on: shots, blasts, patches.
//
//     Effect/Puff   particles=Vanish  AutoDestroyObject 1
class AutoDestroyObject : public Component {
public:
    float Exit = 10;  // seconds
    FIELDS(Exit)

protected:
    void OnEnable() override { Pool::Release(Owner(), Exit); }
};
