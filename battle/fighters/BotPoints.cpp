// Points that bots earn by themselves in battles with a ranking. Tables call the points experience (`Exp`).
#include "battle/fighters/Bot.h"
#include "battle/fighters/BotSettings.h"
#include "content/arena/Arena.h"
#include "framework/Draws.h"

void Bot::StartEarningPoints() { Run(earning, EarnPoints(), GetRoutineGroupTag("Update")); }

Routine Bot::EarnPoints() {
    for (;;) {
        co_await Seconds(MathExtension::Random(BotSettings::MinPointInterval(), BotSettings::MaxPointInterval()));
        GetTactics().OnPointsEarned(*this, RollEarnedPoints());
    }
}

// Bots with a high rank earn more.
int Bot::RollEarnedPoints() const {
    const BotEntity& botType = Base::Bot[Type];
    const int points = MathExtension::Random(botType.ExpPerSecondMin, botType.ExpPerSecondMax);
    const auto* rankRow = Base::TopPvP.Find(Top);
    const int rankBonus = rankRow ? int(float(points) * rankRow->BonusExp) : 0;
    return points + rankBonus;
}
