#pragma once
#include <string>

#include "app/check/TypicalDay.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "ui/events/spec/MissionBoard.h"

// Compares the goals of an event with the daily progress of a typical player. Prints a line for each goal.
class EventGoalCheck {
public:
    EventGoalCheck(std::string eventName, int eventDayCount) : event(std::move(eventName)), days(eventDayCount) {}

    // Prints the titles of the columns in which all checks print their results.
    static void PrintTitles();
    // Whether all checks so far have succeeded.
    bool AreGoalsBalanced() const { return areGoalsBalanced; }

    // Checks a goal that the player can reach at any time during the event. `progressPerDay` is the player's daily
    // progress.
    void CheckGoal(const std::string& goalName, double requiredAmount, double progressPerDay) {
        CheckGoalWithinDays(days, goalName, requiredAmount, progressPerDay);
    }

    // Checks all missions of the event. Missions with a single target restart every day.
    void CheckMissions(const MissionBoard& board);

    // Checks whether the player can complete the pass. `progressPerDay` is the player's daily progress.
    void CheckEventPass(const CountedPassTable& passSteps, double progressPerDay);
    // Checks a pass that counts kills. Completing it must take at least half of the event.
    void CheckEventPassForKills(const CountedPassTable& passSteps);
    // Checks that the player can afford the cheapest item on the first day, and the most expensive item before the
    // event ends.
    void CheckShopPrices(const ShopTable& items, double incomePerDay);

private:
    void CheckGoalWithinOneDay(const std::string& goalName, double requiredAmount, double progressPerDay) {
        CheckGoalWithinDays(1, goalName, requiredAmount, progressPerDay);
    }
    void CheckGoalWithinDays(int maxDays, const std::string& goalName, double requiredAmount, double progressPerDay);

    std::string event;
    int days;
    bool areGoalsBalanced = true;
};
