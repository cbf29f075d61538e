#pragma once
#include <map>

#include "engine/world/Template.h"

// What stands on an endless map: trees, fences, swamps, walls. The map is cut into square fields, each with one thing
// at the most, and always the same. Only the fields around the camera are there.
//
//     scenery     Scenery props=Map/Oak,Map/Oak,Map/Fence often=.5 landmarks=Map/Windmill,Map/Barn
class Scenery : public Component {
public:
    std::vector<const Template*> props;      // any of them; one that is named twice comes twice as often
    float Often = .75f;                      // on how many of the fields
    std::vector<const Template*> landmarks;  // the large ones: evenly spread, so that one or two are always in sight
    FIELDS(props, Often, landmarks)

protected:
    void LateUpdate() override;

private:
    using Field = std::pair<int, int>;  // column and row
    // What belongs on that field; nothing for an empty one.
    Object* Furnish(Field field);

    std::optional<Field> middle;         // under the camera
    std::map<Field, Ref<Object>> there;  // what is broken stays so until the hero has gone far away
};
