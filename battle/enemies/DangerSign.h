#pragma once
#include "engine/base/ScopedHold.h"

class Enemy;

// Lets an enemy stand out in a crowd during a dangerous attack. A sign floats above its head, and no other enemy is
// drawn in front of it. Has no effect on bosses, because players cannot overlook them.
ScopedHold ShowDangerSign(Enemy& attacker);
