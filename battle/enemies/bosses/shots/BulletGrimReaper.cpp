// Registers the component `BulletGrimReaper` for template files: a thrown or planted scythe of the reaper. It damages
// targets when they come into reach, and every second while they stay there.
#include "battle/enemies/Enemy.h"

COMPONENT_AS(BulletGrimReaper, Overlap, {"Sees", Enemy::TargetLayers}, {"Only", Enemy::TargetTags}, {"Delay", "0"},
             {"StrikesOnEntry", "true"}, {"StrikeInterval", "1"});
