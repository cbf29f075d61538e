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
    static Object* FindProp(Object& part);

protected:
    void LateUpdate() override;

private:
    using Cell = std::pair<int, int>;  // so many steps of the plan to the right of the middle and above it
    // What belongs on that field; nothing for an empty one.
    Object* CreateProps(Cell cell);

    std::optional<Cell> centerCell;     // under the camera
    std::map<Cell, Ref<Object>> props;  // what is broken stays so until the hero has gone far away
};
