// Enemies without special behavior. They differ in appearance and values.
#include "battle/enemies/Enemy.h"

COMPONENT_AS(EnemyNormal, Enemy, {"AnimMove", "MoveFast"});
COMPONENT_AS(EnemyKFC, Enemy, {"AnimMove", "MoveFast"});
COMPONENT_AS(EnemySolider, Enemy, {"AnimMove", "MoveFast"});
COMPONENT_AS(EnemyNormalBase, Enemy);
COMPONENT_AS(EnemyFarmer, Enemy);
COMPONENT_AS(EnemyLumberjack, Enemy);
COMPONENT_AS(EnemyElectrician, Enemy);
COMPONENT_AS(EnemyFlightAttendant, Enemy);
COMPONENT_AS(EnemyRider, Enemy);
COMPONENT_AS(EnemyRat, Enemy);
COMPONENT_AS(EnemySkeleton, Enemy);
