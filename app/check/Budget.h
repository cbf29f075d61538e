#pragma once
#include <string>

#include "app/check/TypicalDay.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "ui/events/spec/MissionBoard.h"

// Compares the goals of one event with what a typical player achieves per day. Prints a line for each goal.
class Budget {
public:
    // Sets `isReached` to false if a goal cannot be reached within `days` days.
    Budget(std::string event, int days, bool& isReached) : event(event), days(days), isReached(isReached) {}

    // Checks a goal that the player can reach at any time before the event ends.
    void AddGoal(const std::string& goal, double amount, double perDay) const {
        AddGoalWithin(days, goal, amount, perDay);
    }

    // Checks all missions of the event. Missions with a single target restart every day.
    void AddMissions(const MissionBoard& board) const;

    // Checks the total cost of a pass.
    void AddPass(const CountedPassTable& steps, double perDay) const;
    // Checks a pass that progresses with each kill. It must also take at least half of the event.
    void AddKillPass(const CountedPassTable& steps) const;
    // Checks that the player can afford the cheapest item on the first day, and the most expensive one before the end.
    void AddShop(const ShopTable& items, double perDay) const;

private:
    void AddGoalWithin(int maxDays, const std::string& goal, double amount, double perDay) const;

    std::string event;
    int days;
    bool& isReached;
};
