#pragma once
#include "battle/map/GroundPlan.h"

// Creates the scenery of a ground plan, such as trees, fences and swamps, around the camera. The same position always
// gets the same scenery.
//
//     scenery     Scenery plan=OldWindmill
class Scenery : public Component {
public:
    const GroundPlan* plan = nullptr;
    FIELDS(plan)

    // Returns the piece of scenery that contains `part`, or nullptr if the object does not belong to the scenery.
    static Object* FindProp(Object& part);

protected:
    void LateUpdate() override;

private:
    using Cell = std::pair<int, int>;  // column and row, counted from the center to the right and upwards
    // Creates the scenery of a cell. Returns nullptr if the cell is empty.
    Object* CreateProps(Cell cell);

    std::optional<Cell> centerCell;  // the cell below the camera
    // A reference is null if the scenery has been destroyed. It returns only after the hero has gone far away.
    std::map<Cell, Ref<Object>> props;
};
