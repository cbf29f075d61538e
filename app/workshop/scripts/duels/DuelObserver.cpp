#include "app/workshop/scripts/duels/DuelObserver.h"

#include <fmt/format.h>

#include "engine/base/Time.h"
#include "engine/script/Script.h"

DuelObserver::DuelObserver(DuelStatistics& duelStatistics)
    : statistics(duelStatistics), bot(GetDuelGameManager().GetBot()) {
    subscriptions.push_back(On::StartBattleTournament.Listen([this] { roundStart = Time::Now(); }));
    subscriptions.push_back(On::EndTimerEffectTournament.Listen([this](float) { statistics.BurntRounds++; }));
    subscriptions.push_back(On::EndRoundTournament.Listen([this](TournamentRoundResult) { OnRoundEnded(); }));
    subscriptions.push_back(On::AfterHitHero.Listen([this](const HeroHitData& hit) { OnHeroHit(hit); }));
    subscriptions.push_back(On::TournamentVictory.Listen([this] { OnDuelWon(); }));
    subscriptions.push_back(On::TournamentDefeat.Listen([this] { isOver = true; }));
}

void DuelObserver::ObserveUntilEnd() {
    constexpr double maxDuration = 400, interval = .1;  // seconds
    const double deadline = Time::RealTimeNow() + maxDuration;
    while (!isOver) {
        Script::SimulateGame(interval);
        const bool isTimeUp = Time::RealTimeNow() > deadline;
        if (isTimeUp) throw ScriptError{fmt::format("a duel against hero {} does not end", bot.Skin)};
        RecordWhetherBotIsIdle();
    }
}

void DuelObserver::RecordWhetherBotIsIdle() {
    const bool canWalk = bot.CanAct() && !bot.Rooted;
    if (!canWalk) return;
    statistics.FreeSteps++;
    if (bot.Status == HumanStatus::Idle) statistics.IdleSteps++;
}

void DuelObserver::OnHeroHit(const HeroHitData& hit) {
    const bool isHitByBot = hit.Damage.Source.Get() == &bot;
    if (hit.Target.IsPlayer && isHitByBot) statistics.HeroesThatHurt.insert(bot.Skin);
}

void DuelObserver::OnRoundEnded() { statistics.RoundDurations.push_back(Time::Now() - roundStart); }

void DuelObserver::OnDuelWon() {
    isOver = true;
    statistics.Wins++;
}
