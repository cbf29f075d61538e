// Script conditions for the objects of a scene.
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
ScriptResult CompareObjectCount(ScriptWords& words) {
    const Template* objectTemplate = Template::Find(words.ReadNextText());
    if (!objectTemplate) throw ScriptError{"there is no such template"};
    int count = 0;
    World::GetScene().ForEachInSubtree(
        [&](Object& object) { count += object.IsActive() && object.SourceTemplate == objectTemplate; });
    return words.ReadComparison().Check(double(count));
}
const ScriptCondition made("made TEMPLATE NUMBER", "the number of active objects made from this template",
                           CompareObjectCount);
}  // namespace
