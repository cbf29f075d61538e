#pragma once
#include <string>

#include "app/check/TypicalDay.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "ui/events/spec/MissionBoard.h"

// Compares the goals of an event with the daily progress of a typical player. Prints a line for each goal.
class EventGoalCheck {
public:
    // The event lasts `days` days. The checks set `areGoalsReachable` to false if the player cannot reach a goal in
    // this time.
    EventGoalCheck(std::string event, int days, bool& areGoalsReachable)
        : event(event), days(days), areGoalsReachable(areGoalsReachable) {}

    // Checks a goal that the player can reach at any time during the event. `progressPerDay` is the player's daily
    // progress.
    void CheckGoal(const std::string& goalName, double requiredAmount, double progressPerDay) const {
        CheckGoalWithinDays(days, goalName, requiredAmount, progressPerDay);
    }

    // Checks all missions of the event. Missions with a single target restart every day.
    void CheckMissions(const MissionBoard& board) const;

    // Checks whether the player can complete the pass. `progressPerDay` is the player's daily progress.
    void CheckPass(const CountedPassTable& steps, double progressPerDay) const;
    // Checks a pass that counts kills. Completing it must take at least half of the event.
    void CheckKillPass(const CountedPassTable& steps) const;
    // Checks that the player can afford the cheapest item on the first day, and the most expensive item before the
    // event ends.
    void CheckShopPrices(const ShopTable& items, double incomePerDay) const;

private:
    void CheckGoalOfOneDay(const std::string& goalName, double requiredAmount, double progressPerDay) const {
        CheckGoalWithinDays(1, goalName, requiredAmount, progressPerDay);
    }
    void CheckGoalWithinDays(int maxDays, const std::string& goalName, double requiredAmount,
                             double progressPerDay) const;

    std::string event;
    int days;
    bool& areGoalsReachable;
};
