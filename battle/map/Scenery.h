#pragma once
#include "battle/map/GroundPlan.h"

// Puts up what the plan of a place shows: trees, fences, swamps, walls. It is always the same, and only what is around
// the camera is there.
//
//     scenery     Scenery plan=OldWindmill
class Scenery : public Component {
public:
    const GroundPlan* plan = nullptr;
    FIELDS(plan)

    // The thing of a plan that this is, or is a part of; nothing if it is something else.
    static Object* PropOf(Object& part);

protected:
    void LateUpdate() override;

private:
    using Field = std::pair<int, int>;  // so many steps of the plan to the right of the middle and above it
    // What belongs on that field; nothing for an empty one.
    Object* Furnish(Field field);

    std::optional<Field> middle;         // under the camera
    std::map<Field, Ref<Object>> there;  // what is broken stays so until the hero has gone far away
};
