/*
 * Converts the needs of an event's pass, missions and shop into days at a daily rate, and prints a
 * table row for each. The checks all end in CheckGoalWithinDays, which compares those days with a
 * limit and clears areGoalsBalanced on failure. Nothing sets that flag again, so one object
 * gathers the verdict of its checks.
 */
#include "app/check/EventGoalCheck.h"

#include <cmath>
#include <cstdio>

namespace {
double GetTotalCost(const CountedPassTable& steps) {
    double totalCost = 0;
    for (const CountedStepEntity& step : steps) totalCost += step.Need;
    return totalCost;
}
}  // namespace

void EventGoalCheck::CheckEventPass(const CountedPassTable& passSteps, double progressPerDay) {
    CheckGoal("complete pass", GetTotalCost(passSteps), progressPerDay);
}

void EventGoalCheck::CheckEventPassForKills(const CountedPassTable& passSteps) {
    const double killsPerDay = TypicalDay::GetKillsPerDayOfNewPlayers();
    CheckEventPass(passSteps, killsPerDay);
    const double neededDays = GetTotalCost(passSteps) / killsPerDay;
    // Dividing by 2. keeps the half day: in an event of 7 days, a pass that takes 3.5 days is
    // still too easy.
    const bool isTooEasy = neededDays <= days / 2.;
    if (!isTooEasy) return;
    std::printf("%-11s can be completed in less than half of the event\n", event.c_str());
    areGoalsBalanced = false;
}

void EventGoalCheck::CheckMissions(const MissionBoard& board) {
    for (const EventMission& mission : board.GetMissions()) {
        const double progressPerDay = TypicalDay::GetMissionProgressPerDay(mission.Kind);
        if (board.IsTiered) CheckGoal("mission " + mission.Kind, mission.LastTarget, progressPerDay);
        else CheckGoalWithinOneDay("daily " + mission.Kind, mission.LastTarget, progressPerDay);
    }
}

void EventGoalCheck::CheckShopPrices(const ShopTable& items, double incomePerDay) {
    // The table needs at least one item, because both iterators are dereferenced.
    const auto [cheapestItem, mostExpensiveItem] = std::ranges::minmax_element(items, {}, &ShopItemEntity::Price);
    CheckGoalWithinOneDay("cheapest item", cheapestItem->Price, incomePerDay);
    CheckGoal("most expensive item", mostExpensiveItem->Price, incomePerDay);
}

void EventGoalCheck::PrintTitles() {
    std::printf("\nevent       goal                        amount  per day  days limit\n");
}

void EventGoalCheck::CheckGoalWithinDays(int maxDays, const std::string& goalName, double requiredAmount,
                                         double progressPerDay) {
    // A started day counts in full: 250 at 100 per day takes 3 days. With a progress of 0, as for
    // unknown mission kinds, a positive amount takes infinite days and fails.
    const double neededDays = std::ceil(requiredAmount / progressPerDay);
    const bool isReachable = neededDays <= maxDays;
    std::printf("%-11s %-26s %7.0f %8.1f %5.0f %5d%s\n", event.c_str(), goalName.c_str(), requiredAmount,
                progressPerDay, neededDays, maxDays, isReachable ? "" : "  cannot be reached in time");
    if (!isReachable) areGoalsBalanced = false;
}
