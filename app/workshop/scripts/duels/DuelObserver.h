#pragma once
#include <set>

#include "app/workshop/scripts/duels/StartDuel.h"

struct DuelStatistics {
    int Wins = 0;
    std::vector<double> RoundDurations;  // seconds
    int BurntRounds = 0;                 // rounds that lasted until both fighters burned
    // The number of observations in which a bot could walk, and the number of these in which it stood still.
    long FreeSteps = 0, IdleSteps = 0;
    std::set<int> HeroesThatHurt;  // IDs of the heroes whose bots have hurt the player
};

// Adds the results of the current duel to the statistics.
class DuelObserver {
public:
    explicit DuelObserver(DuelStatistics& duelStatistics);

    // Simulates the duel. Throws a ScriptError if the duel does not end.
    void ObserveUntilEnd();

private:
    void RecordWhetherBotIsIdle();
    void OnHeroHit(const HeroHitData& hit);
    void OnRoundEnded();
    void OnDuelWon();

    DuelStatistics& statistics;
    Bot& bot;
    double roundStart = 0;
    bool isOver = false;
    std::vector<Subscription> subscriptions;
};
