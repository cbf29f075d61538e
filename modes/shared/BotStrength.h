#pragma once

struct Strength {
    float Hp = 0, Damage = 0;
};

// Returns the health and damage that make a bot as strong as the player. They exceed the player's own values, because
// bots have no armor, no artifacts, and no critical bonuses from equipment.
Strength GetBotStrength(int heroId);
