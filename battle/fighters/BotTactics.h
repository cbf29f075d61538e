#pragma once
#include <optional>

#include "engine/base/Geometry.h"

class Bot;

// Decisions of bots that depend on the mode. The defaults are those of the arena, where bots attack a player whom they
// can see.
class BotTactics {
public:
    virtual ~BotTactics() = default;

    // Whether the bot sees its target. If so, the bot attacks or flees. Otherwise, it walks around.
    virtual bool CanSeeTarget(const Bot& bot);
    // Returns the probability of fleeing, 0 to 1. The default depends on the bot's previous decision.
    virtual float GetFleeChance(float defaultChance) { return defaultChance; }
    // Returns the bot's goal during an attack. Called twice per second.
    virtual Point GetAttackPosition(const Bot& bot);
    // Whether a fleeing bot sometimes turns back to attack the player.
    virtual bool CanCounterattack() { return true; }
    // Returns the next goal of a bot that does not see its target, or nullopt for a random position close to the bot.
    virtual std::optional<Point> FindNextRoamPosition(const Bot& bot) { return {}; }
    // Called each time the bot earns points. Bots only earn points after a call of StartEarningPoints().
    virtual void OnPointsEarned(Bot& bot, int points) {}

    // Returns the position of the player's hero, or of a decoy that misleads the bot.
    static Point GetPerceivedPlayerPosition(const Bot& bot);
};
