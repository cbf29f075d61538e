// Fights between bots that are too far away for the player to see. Every few seconds, one bot kills another, so that
// the ranking changes everywhere in the arena.
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "modes/arena/PvpGameManager.h"
#include "save/Tuning.h"

namespace {
bool IsFarFromPlayer(const Hero& bot) {
    constexpr float hiddenMargin = 2;  // meters
    const float distance = SquaredDistance(bot.Position(), GetPlayer()->Position()) / Constant::RatioDistance2Player;
    return distance > Tuning().VisiableDistance + hiddenMargin;
}

bool CanFightOffScreen(const Bot* bot) { return !bot->IsDead() && IsFarFromPlayer(*bot); }
}  // namespace

Routine PvpGameManager::SimulateBotFights() {
    while (true) {
        const float delay = MathExtension::Random(Tuning().TimeAutoKillBot);
        co_await Seconds(delay);
        SimulateOffScreenBotFight();
    }
}

// Selects two random bots that are far from the player, and lets one kill the other. The bot with more points usually
// wins.
void PvpGameManager::SimulateOffScreenBotFight() {
    std::vector<Bot*> bots = GetBots();
    std::erase_if(bots, std::not_fn(CanFightOffScreen));
    if (bots.size() < 2) return;
    MathExtension::Shuffle(bots);
    const auto [weakerBot, strongerBot] = std::ranges::minmax(bots[0], bots[1], {}, &Bot::Points);
    const float winChanceOfStrongerBot = Tuning().RatioTopAutoBotKillBot;
    const bool strongerBotWins = MathExtension::RollChance(winChanceOfStrongerBot);
    Bot *winner = strongerBotWins ? strongerBot : weakerBot, *loser = strongerBotWins ? weakerBot : strongerBot;
    loser->Die(winner, DeathCause::RulesOfMode);
}
