#include "app/check/Budget.h"

#include <cmath>
#include <cstdio>

namespace {
double CostOf(const CountedPassTable& steps) {
    double all = 0;
    for (auto& step : steps) all += step.Need;
    return all;
}
}  // namespace

void Budget::AddPass(const CountedPassTable& steps, double perDay) const {
    AddGoal("whole pass", CostOf(steps), perDay);
}

void Budget::AddKillPass(const CountedPassTable& steps) const {
    double kills = TypicalDay::GetKillsDuringFirstEvents();
    AddPass(steps, kills);
    if (CostOf(steps) / kills > days / 2.) return;
    std::printf("%-11s is done in less than half of its turn\n", event.c_str());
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
    auto [cheapest, dearest] = std::ranges::minmax_element(items, {}, &ShopItemEntity::Price);
    AddGoalWithin(1, "cheapest ware", cheapest->Price, perDay);
    AddGoal("dearest ware", dearest->Price, perDay);
}

void Budget::AddGoalWithin(int days, const std::string& goal, double amount, double perDay) const {
    double takes = std::ceil(amount / perDay);
    std::printf("%-11s %-26s %7.0f %8.1f %5.0f %5d%s\n", event.c_str(), goal.c_str(), amount, perDay, takes, days,
                takes > days ? "  is out of reach" : "");
    isReached &= takes <= days;
}
