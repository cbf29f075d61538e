// The bonuses for the heroes at the top of the ranking. They are faster. PointsForKills.cpp contains what they gain and
// lose in addition.
#include "modes/arena/Contender.h"

const TopPvPEntity& Contender::GetRankBonuses() const {
    static const TopPvPEntity noBonus;
    const int rank = GetHero().Top;  // 0 = first
    const TopPvPEntity* bonus = Base::TopPvP.Find(rank);
    return bonus ? *bonus : noBonus;
}

void Contender::UpdateSpeedBonus() {
    MoveSpeed& speed = GetHero().SpeedMove;
    speedBoost = speed.AddTemporarily(speed.Base * GetRankBonuses().BonusSpeed);
}
