/*
 * Bases sight and attack goals on the same perceived position, so a decoy attracts both.
 */
#include "battle/fighters/BotTactics.h"

#include "battle/fighters/Bot.h"
#include "battle/fighters/Player.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

Point BotTactics::GetPerceivedPlayerPosition(const Bot& bot) {
    // Without a player, the distance to the target is 0.
    return GetPlayer() ? GetPlayer()->GetTargetFor(bot).WorldPosition() : bot.Position();
}

bool BotTactics::CanSeeTarget(const Bot& bot) {
    return Distance(bot.Position(), GetPerceivedPlayerPosition(bot)) <= Tuning().VisionBot;
}

Point BotTactics::GetAttackPosition(const Bot& bot) {
    constexpr float maxOffset = 5, preferredDistance = 2;
    Vec randomOffset{MathExtension::Random(-maxOffset, maxOffset), MathExtension::Random(-maxOffset, maxOffset)};
    // The offset is at most about 7.1 diagonally, so with the distance of 2 the goal stays within
    // about 9.1 units.
    return bot.GetWalkablePositionAround(GetPerceivedPlayerPosition(bot) + randomOffset, preferredDistance);
}
