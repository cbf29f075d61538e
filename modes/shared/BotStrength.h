#pragma once

struct BotStats {
    float Hp = 0, Damage = 0;
};

// Returns the health and damage that make a bot as strong as the player. The result compensates for the player's armor,
// artifacts and critical hits.
BotStats GetBotStatsMatchingPlayer(int heroId);
