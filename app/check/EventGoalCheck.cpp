#include "app/check/EventGoalCheck.h"

#include <cmath>
#include <cstdio>

namespace {
double GetTotalCost(const CountedPassTable& steps) {
    double total = 0;
    for (auto& step : steps) total += step.Need;
    return total;
}
}  // namespace

void EventGoalCheck::CheckPass(const CountedPassTable& steps, double progressPerDay) const {
    CheckGoal("complete pass", GetTotalCost(steps), progressPerDay);
}

void EventGoalCheck::CheckKillPass(const CountedPassTable& steps) const {
    double kills = TypicalDay::GetKillsPerDayDuringFirstEvents();
    CheckPass(steps, kills);
    if (GetTotalCost(steps) / kills > days / 2.) return;
    std::printf("%-11s can be completed in less than half of the event\n", event.c_str());
    isReached = false;
}

void EventGoalCheck::CheckMissions(const MissionBoard& board) const {
    for (const EventMission& mission : board.GetMissions()) {
        double perDay = TypicalDay::GetMissionProgressPerDay(mission.Kind);
        if (board.IsTiered) CheckGoal("mission " + mission.Kind, mission.LastTarget, perDay);
        else CheckGoalWithinDays(1, "daily " + mission.Kind, mission.LastTarget, perDay);
    }
}

void EventGoalCheck::CheckShopPrices(const ShopTable& items, double incomePerDay) const {
    auto [cheapest, mostExpensive] = std::ranges::minmax_element(items, {}, &ShopItemEntity::Price);
    CheckGoalWithinDays(1, "cheapest item", cheapest->Price, incomePerDay);
    CheckGoal("most expensive item", mostExpensive->Price, incomePerDay);
}

void EventGoalCheck::CheckGoalWithinDays(int maxDays, const std::string& goalName, double requiredAmount,
                                         double progressPerDay) const {
    double neededDays = std::ceil(requiredAmount / progressPerDay);
    std::printf("%-11s %-26s %7.0f %8.1f %5.0f %5d%s\n", event.c_str(), goalName.c_str(), requiredAmount,
                progressPerDay, neededDays, maxDays, neededDays > maxDays ? "  cannot be reached in time" : "");
    isReached &= neededDays <= maxDays;
}
