// Script conditions for the objects of a scene.
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
ScriptResult CountMade(ScriptWords& words) {
    const Template* source = Template::Find(words.ReadText());
    if (!source) throw ScriptError{"there is no such template"};
    int count = 0;
    World::GetScene().ForEach([&](Object& o) { count += o.IsActive() && o.Source == source; });
    return words.ReadComparison()(double(count));
}
const ScriptCondition made("made TEMPLATE NUMBER", "the number of active objects made from this template", CountMade);
}  // namespace
