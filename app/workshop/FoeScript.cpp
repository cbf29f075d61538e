// What scripts can ask about an enemy in a battle.
#include "battle/fight/Factory.h"
#include "engine/script/Script.h"

namespace {
const ScriptQuestion foe("foe X|Y NUMBER", "where the enemy stands who has been there longest: foe Y < -8",
                         [](ScriptWords& words) {
                             std::string axis = words.Text();
                             auto compare = words.Comparison();
                             if (axis != "X" && axis != "Y") throw ScriptFault{"a place has no " + axis};
                             if (!Factory::S() || Factory::S()->Living().empty()) throw ScriptFault{"no enemy lives"};
                             Point place = Factory::S()->Living().front()->Position();
                             return compare(double(axis == "X" ? place.X : place.Y));
                         });
}  // namespace
