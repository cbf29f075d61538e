#pragma once
#include <optional>

#include "engine/base/Geometry.h"

class Bot;

// Decisions of bots that depend on the mode. The defaults are those of the arena, where bots attack the player when
// they see them.
class BotTactics {
public:
    virtual ~BotTactics() = default;

    // Whether the bot sees its target. If so, it attacks or flees. Otherwise it roams.
    virtual bool CanSeeTarget(const Bot& bot);
    // Returns the probability of fleeing, 0 to 1. The default depends on the bot's previous decision.
    virtual float GetFleeChance(float defaultChance) { return defaultChance; }
    // Returns the bot's goal during an attack. Called twice per second.
    virtual Point GetAttackPosition(const Bot& bot);
    // Whether a fleeing bot sometimes turns back to the player.
    virtual bool CanCounterattack() { return true; }
    // Returns the goal of a roaming bot, or nullopt for a random position close to it.
    virtual std::optional<Point> FindRoamPosition(const Bot& bot) { return {}; }
    // Called when the bot has earned points since StartEarningPoints().
    virtual void OnPointsEarned(Bot& bot, int points) {}

    // Returns the position where a bot believes the player to be. It may be that of a decoy.
    static Point GetPlayerPosition(const Bot& bot);
};
