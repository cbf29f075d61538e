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

void Budget::Pass(const CountedPassTable& steps, double perDay) const { Need("whole pass", CostOf(steps), perDay); }

void Budget::KillPass(const CountedPassTable& steps) const {
    double kills = UsualDay::Kills();
    Pass(steps, kills);
    if (CostOf(steps) / kills > days / 2.) return;
    std::printf("%-11s is done in less than half of its turn\n", event.c_str());
    isReached = false;
}

void Budget::Missions(const MissionBoard& board) const {
    for (const EventMission& mission : board.Rows()) {
        double perDay = UsualDay::DeedsOf(mission.Kind);
        if (board.IsTiered) Need("mission " + mission.Kind, mission.LastTarget, perDay);
        else Within(1, "daily " + mission.Kind, mission.LastTarget, perDay);
    }
}

void Budget::Shop(const ShopTable& wares, double perDay) const {
    auto [cheapest, dearest] = std::ranges::minmax_element(wares, {}, &ShopItemEntity::Price);
    Within(1, "cheapest ware", cheapest->Price, perDay);
    Need("dearest ware", dearest->Price, perDay);
}

void Budget::Within(int limit, const std::string& what, double amount, double perDay) const {
    double takes = std::ceil(amount / perDay);
    std::printf("%-11s %-26s %7.0f %8.1f %5.0f %5d%s\n", event.c_str(), what.c_str(), amount, perDay, takes, limit,
                takes > limit ? "  is out of reach" : "");
    isReached &= takes <= limit;
}
