#pragma once
#include <string>

#include "app/check/TypicalDay.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "ui/events/spec/MissionBoard.h"

// Compares the goals of an event with the daily progress of a typical player. Prints a line for each goal.
class Budget {
public:
    // The event lasts `days` days. The checks set `isReached` to false if the player cannot reach a goal in this time.
    Budget(std::string event, int days, bool& isReached) : event(event), days(days), isReached(isReached) {}

    // Checks a goal that the player can reach at any time during the event. `perDay` is the player's daily progress.
    void AddGoal(const std::string& goal, double amount, double perDay) const {
        AddGoalWithin(days, goal, amount, perDay);
    }

    // Checks all missions of the event. Missions with a single target restart every day.
    void AddMissions(const MissionBoard& board) const;

    // Checks whether the player can complete the pass. `perDay` is the player's daily progress.
    void AddPass(const CountedPassTable& steps, double perDay) const;
    // Checks a pass that counts kills. Completing it must take at least half of the event.
    void AddKillPass(const CountedPassTable& steps) const;
    // Checks that the player can afford the cheapest item on the first day, and the most expensive item before the
    // event ends.
    void AddShop(const ShopTable& items, double perDay) const;

private:
    void AddGoalWithin(int maxDays, const std::string& goal, double amount, double perDay) const;

    std::string event;
    int days;
    bool& isReached;
};
