#pragma once

struct Strength {
    float Hp = 0, Damage = 0;
};

// With which a bot of that hero is the player's equal. He has neither armour nor artifacts nor the crits of worn gear,
// so he is tougher and hits harder instead.
Strength GetBotStrength(int heroId);
