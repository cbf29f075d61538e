#pragma once
#include <optional>

#include "engine/base/Geometry.h"

class Bot;

// What a mode of battle tells its bots. As it stands it is the arena's: they go for the player once they see him.
class BotTactics {
public:
    virtual ~BotTactics() = default;

    // Whether he sees whom he is after. Then he attacks or flees; else he roams.
    virtual bool CanSeeTarget(const Bot& bot);
    // How likely he flees, 0 to 1. `usual` follows from what he did last.
    virtual float GetFleeChance(float defaultChance) { return defaultChance; }
    // Where he goes during an attack; asked twice a second.
    virtual Point GetAttackPosition(const Bot& bot);
    // Whether somebody who flees turns on the player now and then.
    virtual bool CanCounterattack() { return true; }
    // Where he roams to; anywhere near, if nothing is said.
    virtual std::optional<Point> FindRoamPosition(const Bot& bot) { return {}; }
    // What he has gained by himself since Bot::StartEarningPoints.
    virtual void OnPointsEarned(Bot& bot, int points) {}

    // Where the player is for that bot, who may be fooled by a decoy.
    static Point GetPlayerPosition(const Bot& bot);
};
