// What is different in the fight of a duel. Each hero has only one opponent, and the bot often approaches the player.
#include "framework/TimingTag.h"
#include "modes/tournament/duel/BattleBehavior.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "save/Tuning.h"

Hero& TournamentGameManager::GetOpponentOf(const Human* fighter) const {
    if (fighter == bot) return *player;
    return *bot;
}

void TournamentGameManager::ApplyNuclearExplosion(DamageData damage) { GetOpponentOf(damage.Source).Hit(damage); }

void TournamentGameManager::FreezeOpponents(const Hero& hero, float duration) {
    SideBattle::FreezeOpponents(hero, duration);
    Hero& opponent = GetOpponentOf(&hero);
    RoutineHandle& freezing = freezeRoutines.emplace_back();
    Run(freezing, FreezeHero(&opponent, duration), TimingTag::Update);
}

// Freezes the hero for `duration` seconds. Repeats the freeze, because heroes stay frozen for only a fraction of the
// requested duration.
Routine TournamentGameManager::FreezeHero(Ref<Hero> hero, float duration) {
    constexpr float interval = .2f;  // seconds
    float remainingDuration = duration;
    while (remainingDuration > 0) {
        hero->Freeze(remainingDuration, ObjectTag::Hero);
        co_await Seconds(interval);
        remainingDuration -= interval;
    }
}

Direction TournamentGameManager::GetBotAimDirection(const Hero& bot) {
    return Direction(player->Position() - bot.Position());
}

bool TournamentGameManager::CanSeeTarget(const Bot& bot) {
    return Distance(bot.Position(), GetPerceivedPlayerPosition(bot)) <= Tuning().Tournament_VisionBot;
}

// Returns the position that the bot moves to. If the player stands still or has less health than the bot, the bot
// sometimes approaches the player.
Point TournamentGameManager::GetAttackPosition(const Bot& bot) {
    constexpr float maxDistanceFromPlayer = 2;
    const BattleBehavior& behavior = *GetComponent<BattleBehavior>();
    const bool hasAdvantage = behavior.HasHpBotHigher() || !behavior.HasPlayerInput();
    const bool approachesPlayer = hasAdvantage && behavior.HasApproachPlayer();
    if (!approachesPlayer) return SideBattle::GetAttackPosition(bot);
    return bot.GetWalkablePositionAround(GetPerceivedPlayerPosition(bot), maxDistanceFromPlayer);
}

std::optional<Point> TournamentGameManager::FindNextRoamPosition(const Bot& bot) {
    constexpr float minDistance = 4;
    const bool isNearPlayer = Distance(bot.Position(), player->Position()) < minDistance;
    return isNearPlayer ? std::nullopt : std::optional(player->Position());
}
