#pragma once
#include <string>

#include "app/check/TypicalDay.h"
#include "content/Package.h"
#include "content/Pass.h"
#include "ui/events/spec/MissionBoard.h"

// What one event asks for, beside what somebody gathers for it in a day. Prints a line for each goal.
class Budget {
public:
    // `isReached` turns false as soon as something cannot be reached in so many days.
    Budget(std::string event, int days, bool& isReached) : event(event), days(days), isReached(isReached) {}

    // A goal that can wait for the last day.
    void AddGoal(const std::string& goal, double amount, double perDay) const {
        AddGoalWithin(days, goal, amount, perDay);
    }

    // The event's missions; those with a single target begin anew each day.
    void AddMissions(const MissionBoard& board) const;

    // All steps of a pass.
    void AddPass(const CountedPassTable& steps, double perDay) const;
    // One that kills move on. It must also keep him busy for most of its turn.
    void AddKillPass(const CountedPassTable& steps) const;
    // The cheapest ware on the first day, and the dearest one.
    void AddShop(const ShopTable& items, double perDay) const;

private:
    void AddGoalWithin(int days, const std::string& goal, double amount, double perDay) const;

    std::string event;
    int days;
    bool& isReached;
};
