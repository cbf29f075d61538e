#pragma once
#include "engine/world/Object.h"

// A warning on the ground. It fills up from its center until the attack strikes.
class Warning : public Component {
public:
    Object* filling = nullptr;
    FIELDS(filling)

    // Lets `marker` fill up within `duration` seconds. Has no effect on objects without a Warning.
    static void FillUp(Object& marker, float duration);

protected:
    void OnEnable() override { filling->Scale = {}; }
};
