#pragma once

struct Strength {
    float Hp = 0, Damage = 0;
};

// Returns the health and damage that make a bot as strong as the player. They are higher than the player's own values,
// because bots have no armor, artifacts or critical bonuses from equipment.
Strength GetBotStrength(int heroId);
