#include "battle/fighters/BotTactics.h"

#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

Point BotTactics::PlayerFor(const Bot& bot) {
    return Player::S() ? Player::S()->AimOf(bot).WorldPosition() : bot.Position();
}

bool BotTactics::Sees(const Bot& bot) { return Distance(bot.Position(), PlayerFor(bot)) <= Tuning().VisionBot; }

Point BotTactics::AttackGoal(const Bot& bot) {
    constexpr float spread = 5;
    Vec beside{MathExtension::Random(-spread, spread), MathExtension::Random(-spread, spread)};
    return bot.GroundAround(PlayerFor(bot) + beside, 2);
}
