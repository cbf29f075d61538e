#pragma once
#include "engine/world/Object.h"

// A warning on the ground. It fills up from its center until the attack strikes.
class Warning : public Component {
public:
    Object* filling = nullptr;
    FIELDS(filling)

    // Lets `marker` fill up within `duration` seconds. Has no effect on objects without a Warning.
    static void FillUp(Object& marker, float duration);

    // Marks the area of a coming blast on the ground. `blast` is the template of the blast, and `size` its scale. The
    // blast is triggered in `delay` seconds. Returns the marker, which the caller has to release.
    static Object& MarkBlast(const Template& blast, Point position, float size, float delay);

protected:
    void OnEnable() override { filling->Scale = {}; }
};
