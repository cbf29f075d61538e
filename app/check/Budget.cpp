#include "app/check/Budget.h"

#include <cmath>
#include <cstdio>

namespace {
double GetTotalCost(const CountedPassTable& steps) {
    double total = 0;
    for (auto& step : steps) total += step.Need;
    return total;
}
}  // namespace

void Budget::AddPass(const CountedPassTable& steps, double perDay) const {
    AddGoal("complete pass", GetTotalCost(steps), perDay);
}

void Budget::AddKillPass(const CountedPassTable& steps) const {
    double kills = TypicalDay::GetKillsDuringFirstEvents();
    AddPass(steps, kills);
    if (GetTotalCost(steps) / kills > days / 2.) return;
    std::printf("%-11s can be completed in less than half of the event\n", event.c_str());
    isReached = false;
}

void Budget::AddMissions(const MissionBoard& board) const {
    for (const EventMission& mission : board.GetMissions()) {
        double perDay = TypicalDay::GetActionCount(mission.Kind);
        if (board.IsTiered) AddGoal("mission " + mission.Kind, mission.LastTarget, perDay);
        else AddGoalWithin(1, "daily " + mission.Kind, mission.LastTarget, perDay);
    }
}

void Budget::AddShop(const ShopTable& items, double perDay) const {
    auto [cheapest, mostExpensive] = std::ranges::minmax_element(items, {}, &ShopItemEntity::Price);
    AddGoalWithin(1, "cheapest item", cheapest->Price, perDay);
    AddGoal("most expensive item", mostExpensive->Price, perDay);
}

void Budget::AddGoalWithin(int maxDays, const std::string& goal, double amount, double perDay) const {
    double neededDays = std::ceil(amount / perDay);
    std::printf("%-11s %-26s %7.0f %8.1f %5.0f %5d%s\n", event.c_str(), goal.c_str(), amount, perDay, neededDays,
                maxDays, neededDays > maxDays ? "  cannot be reached in time" : "");
    isReached &= neededDays <= maxDays;
}
