#include "app/check/EventBudget.h"

#include <cstdio>

#include "app/check/Budget.h"
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/quests/Rookie.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"
#include "content/seasonal/Halloween.h"
#include "content/seasonal/Pizza.h"
#include "content/store/BattlePass.h"
#include "save/Tuning.h"
#include "services/remote/EventTurns.h"

namespace {
using UsualDay::Runs;

constexpr double BossesPerRun = 5;
// What the usual hero picks up in an easy run: the tokens of ordinary enemies, and the medals of a trial.
constexpr double CarriersPerRun = 200, MedalsPerTrial = 500;
constexpr int MiddlePlace = 4;
constexpr int WithoutEnd = 60;  // days that what is never reset may take
constexpr int LastRookieZone = 8;

// None for an event without turns.
int ShortestTurn(const std::string& startName) {
    for (auto& event : LocalRemoteConfig::Calendar())
        if (event.StartName == startName) return std::ranges::min(event.Plan, {}, &EventTurns::Turn::Days).Days();
    return 0;
}

// Of tokens of that kind: from the missions and the free package that begin anew each day.
template <class Rows>
double DailyGifts(LootType token, const Rows& missions, const PackageTable& packages) {
    std::vector<LootData> gifts = packages.begin()->Reward;
    for (auto& row : missions) gifts.push_back(row.Rewards.front());
    double sum = 0;
    for (auto& gift : gifts) sum += gift.Type == token ? double(gift.Number()) : 0;
    return sum;
}

// How often a boss sheds before he falls.
int Sheds(double percent) { return int(100 / percent) - 1; }

void Halloween(const Budget& budget) {
    const GameConfig& t = Tuning();
    double shed = Sheds(t.Halloween_PercentHealthGrimReaperDrop) * t.Halloween_PercentHealthGrimReaperDropNumber;
    double drops = CarriersPerRun + (shed + t.Halloween_KillGrimReaperDropNumber) * t.Halloween_BossDropPumpkinMul;
    double perDay = Runs * drops * t.Halloween_PumpkinDropNumber +
                    DailyGifts(LootType::Pumpkin, Base::HalloweenMission, Base::HalloweenPackageTable);
    budget.Need("whole pass", Base::HalloweenPass.size() * t.PumpkinHaloweenPass, perDay);
    budget.Shop(Base::HalloweenExchangeTable, perDay);
    budget.Missions(Base::HalloweenMission);
}

void Christmas(const Budget& budget) {
    const GameConfig& t = Tuning();
    double shed = Sheds(t.EnemySantaBoss_HealthLoss_AmountHealthLossToDropGift) *
                  t.EnemySantaBoss_HealthLoss_AmountGiftDrop * t.EnemySantaBoss_HealthLoss_xTimesRewardGift;
    double perDay =
        Runs * (CarriersPerRun + shed + t.EnemySantaBoss_Die_AmountGiftDrop) * t.Christmas_DropChristmasBox +
        DailyGifts(LootType::ChristmasBox, Base::ChristmasMission, Base::ChristmasExchange);
    budget.Need("whole pass", Base::ChristmasPass.size() * t.Christmas_GiftBoxPass, perDay);
    budget.Missions(Base::ChristmasMission, {"PlayBattle", "DefeatEnemy"});
}

void Pizza(const Budget& budget) {
    constexpr double pizzasPerRun = 170;  // what the usual hero gathers in an easy one, without a revival
    double perDay = Runs * pizzasPerRun;
    budget.Pass(Base::MissionBattleFood, perDay);
    budget.Shop(Base::PizzaExchangeTable, perDay);
    budget.Missions(Base::PizzaMissonTable);
}

void DailyBoss(const Budget& budget) {
    double gifts = DailyGifts(LootType::DailyBoss, Base::DailyBossMission, Base::DailyBossExchange);
    budget.Need("whole pass", Base::DailyBossPass.size() * Tuning().DailyBoss_BossKilledPass,
                Runs * BossesPerRun + gifts);
    budget.Missions(Base::DailyBossMission);
}

void Titan(const Budget& budget) {
    auto& place = *std::next(Base::TitanEndGameReward.begin(), MiddlePlace - 1);
    budget.Shop(Base::TitanShop, Runs * double(place.Reward.front().Number()), 1);
    budget.Missions(Base::TitanMission);
}

void NewHero(const Budget& budget) {
    budget.Shop(Base::NewHeroModeShop, Runs * MedalsPerTrial * Tuning().NewHeroMode_MedalDropNumberBase, 1);
    budget.Missions(Base::NewHeroModeMission,
                    {"Login", "PlayTitan", "KillTitanByPlayer", "KillPlayerByTitan", "BecomeTitan", "TopOne"});
}

void Rookie(const Budget& budget) {
    double kills = double(Base::RookieMission[RookieMissionType::KillEnemy].Target.back());
    budget.Need("mission KillEnemy", kills, UsualDay::KillsIn(0, LastRookieZone));
}
}  // namespace

bool PrintEventBudget() {
    bool isReached = true;
    auto of = [&](const char* event, int days) { return Budget(event, days, isReached); };
    const EventModeEntity& christmas = Base::EventMode[EventModeID::Christmas];

    std::printf("\nevent       goal                         needs    a day  days    of\n");
    Halloween(of("Halloween", ShortestTurn("Time_start_halloween_event")));
    Christmas(of("Christmas", MidnightsBetween(christmas.ActiveDate, christmas.ExpiredDate)));
    Pizza(of("pizza", ShortestTurn("Time_start_pizza_mode")));
    DailyBoss(of("daily boss", WithoutEnd));
    Titan(of("titan", WithoutEnd));
    NewHero(of("new hero", int(Base::EventMode[EventModeID::NewHero].Duration)));
    of("bingo", ShortestTurn("time_start_bingo_event")).Missions(Base::BingoMissionTable);
    of("wheel", ShortestTurn("time_start_wheel_event")).Missions(Base::WheelOfFortuneMissionTable);
    of("battle pass", ShortestTurn("Time_Start_Banner_Varuziv")).KillPass(Base::BattlePass);
    of("hero pass", ShortestTurn("Time_Start_Banner_Rovaza")).KillPass(Base::BattlePassRovaza);
    Rookie(of("rookie", Constant::TimeRookie.Days()));
    return isReached;
}
