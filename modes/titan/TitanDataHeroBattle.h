#pragma once
#include "content/bosses/Titan.h"

// The kills of one hero in a titan battle.
struct TitanDataHeroBattle {
    int KillHero = 0;   // heroes killed while being the titan
    int KillTitan = 0;  // titans killed
    int Streak = 0;     // heroes killed since the hero last became the titan

    int Score() const {
        return KillHero * Base::TitanConfig().ScoreHeroKilled + KillTitan * Base::TitanConfig().ScoreTitanKilled;
    }
    // Returns the number of heroes that the titan must still kill to be healed, or 0 if kills never heal the titan.
    int GetKillsUntilHeal() const {
        int interval = Base::TitanConfig().GiantNumberKillToHeal;
        return interval > 0 ? interval - Streak % interval : 0;
    }
    // Whether the titan's latest kill completes a series that heals the titan.
    bool HasJustEarnedHealing() const {
        const int interval = Base::TitanConfig().GiantNumberKillToHeal;
        return interval > 0 && Streak > 0 && Streak % interval == 0;
    }
};
