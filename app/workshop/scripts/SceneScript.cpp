// What scripts can ask about the things in a scene.
#include "engine/script/Script.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
ScriptAnswer CountMade(ScriptWords& words) {
    const Template* source = Template::Find(words.Text());
    if (!source) throw ScriptFault{"there is no such template"};
    int count = 0;
    World::Scene().ForEach([&](Object& o) { count += o.IsActive() && o.Source == source; });
    return words.Comparison()(double(count));
}
const ScriptQuestion made("made TEMPLATE NUMBER", "so many of these are in the scene", CountMade);
}  // namespace
