// What scripts can ask about the enemies of a battle, and how they come to a level's last kill.
#include "battle/campaign/Zone.h"
#include "battle/fight/Factory.h"
#include "engine/script/Script.h"
#include "save/run/Level.h"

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

const ScriptCommand wanted("wanted NUMBER", "the level has counted all the kills that it wants, but so many",
                           [](ScriptWords& words) {
                               Live::Level.Kill = Zone::S()->Level().Mission.Kills - int(words.Number());
                           });
}  // namespace
