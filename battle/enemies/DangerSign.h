#pragma once
#include "engine/base/ScopedHold.h"

class Enemy;

// Lets an enemy stand out in a crowd during a dangerous attack. A sign floats above its head, and no other enemy is
// drawn in front of it. If a whole pack attacks, only the few attackers closest to their targets stand out, so that
// players see the most urgent dangers first. `isAlwaysUrgent` is for attacks without a marker on the ground. Has no
// effect on bosses, because players cannot overlook them.
ScopedHold ShowDangerSign(Enemy& attacker, bool isAlwaysUrgent = false);

// Whether the enemy does not stand out, although it attacks, because other attackers are closer to their targets.
bool IsDangerSignHidden(const Enemy& attacker);
