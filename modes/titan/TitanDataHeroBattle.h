#pragma once
#include "content/bosses/Titan.h"

// What one hero has achieved in the titan battle.
struct TitanDataHeroBattle {
    int KillHero = 0;   // heroes whom he has beaten as the titan
    int KillTitan = 0;  // titans whom he has felled
    int Streak = 0;     // heroes since he last became the titan

    int Score() const {
        return KillHero * Base::TitanConfig().ScoreHeroKilled + KillTitan * Base::TitanConfig().ScoreTitanKilled;
    }
    // So many more heroes until the titan is healed; 0 where that never happens.
    int GetKillsUntilHeal() const {
        int every = Base::TitanConfig().GiantNumberKillToHeal;
        return every > 0 ? every - Streak % every : 0;
    }
};
