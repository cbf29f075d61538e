#pragma once
#include "battle/map/GroundPlan.h"

// Creates the scenery of a ground plan, such as trees, fences and swamps, around the camera. The same position always
// gets the same scenery.
//
// Usage in a template:
//
//     scenery     Scenery plan=OldWindmill
class Scenery : public Component {
public:
    const GroundPlan* plan = nullptr;
    FIELDS(plan)

    // Returns the piece of scenery that contains `part`, or nullptr if the object does not belong to the scenery.
    static Object* FindPropContaining(Object& part);

protected:
    void OnWake() override { SetGroundObjectFinder(FindPropsOnGround); }
    void LateUpdate() override;

private:
    using Cell = GroundPlan::Cell;
    void UpdatePropsAround(Cell center);
    std::vector<Cell> GetCellsAround(Cell center) const;
    // Creates the tree, fence or other prop of a cell. Returns nullptr if the cell is empty or outside of the map.
    Object* CreateProp(Cell cell);

    std::optional<Cell> centerCell;  // the cell below the camera
    // The scenery around the camera. A reference is null if the cell is empty or its scenery has been destroyed.
    std::map<Cell, Ref<Object>> props;
};
