#include "battle/fighters/BotTactics.h"

#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

Point BotTactics::GetPerceivedPlayerPosition(const Bot& bot) {
    return Player::S() ? Player::S()->GetHeroOrDecoyFor(bot).WorldPosition() : bot.Position();
}

bool BotTactics::CanSeeTarget(const Bot& bot) {
    return Distance(bot.Position(), GetPerceivedPlayerPosition(bot)) <= Tuning().VisionBot;
}

Point BotTactics::GetAttackPosition(const Bot& bot) {
    constexpr float spread = 5;
    Vec offset{MathExtension::Random(-spread, spread), MathExtension::Random(-spread, spread)};
    return bot.GetWalkablePositionNear(GetPerceivedPlayerPosition(bot) + offset, 2);
}
