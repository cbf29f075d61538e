// Checks rules for the tables of events that a single cell cannot show. CheckEventTables() at the end lists all
// checks.
#include "content/bosses/DailyBoss.h"
#include "content/bosses/Titan.h"
#include "content/check/ConsistencyCheck.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"
#include "content/seasonal/Halloween.h"

namespace {
// Reports missions of the types in `uncountedTypes`. The event does not count these types, so players could never
// complete such missions.
template <class Missions, class MissionType>
void RejectMissionTypes(ConsistencyCheck& check, const Missions& missions,
                        std::initializer_list<MissionType> uncountedTypes) {
    for (const auto& mission : missions) {
        const bool isCounted = std::ranges::count(uncountedTypes, mission.Type) == 0;
        check.Expect(isCounted, {.Table = missions.GetName(), .Column = "Type", .Row = {{"Type", mission.Type}}},
                     "the event does not count " + GetEnumName(mission.Type));
    }
}

void CheckChristmasMissions(ConsistencyCheck& check) {
    using enum ChristmasMissionType;
    RejectMissionTypes(check, Base::ChristmasMission, {PlayBattle, DefeatEnemy});
}

void CheckNewHeroMissions(ConsistencyCheck& check) {
    using enum NewHeroModeMissionType;
    RejectMissionTypes(check, Base::NewHeroModeMission,
                       {PlayTitan, KillTitanByPlayer, KillPlayerByTitan, BecomeTitan, TopOne, Login});
}

// The number of rewards at each position around the bingo card. The rewards are for complete lines.
const std::map<BingoType, int> expectedBingoRewards = {
    {BingoType::Up, 5},                         // one above each column
    {BingoType::Left, 5},                       // one at the left end of each row
    {BingoType::Right, 5},                      // one at the right end of each row
    {BingoType::LeftToDownRightDiagonalUP, 1},  // one for each diagonal
    {BingoType::RightToDownLeftDiagonalUP, 1},
};

void CheckBingoLineRewards(ConsistencyCheck& check) {
    const bool isComplete = std::ranges::all_of(expectedBingoRewards, [](const auto& positionAndCount) {
        const auto& [position, expectedCount] = positionAndCount;
        return std::ranges::count(Base::BingoRewardTable, position, &BingoRewardEntity::Type) == expectedCount;
    });
    check.Expect(isComplete, {.Table = "BingoReward"},
                 "needs five rows each of Up, Left and Right, and one of each diagonal");
}

void CheckPackages(ConsistencyCheck& check) {
    for (const PackageTable* packages : {&Base::HalloweenPackageTable, &Base::ChristmasExchange, &Base::TitanExchange,
                                         &Base::DailyBossExchange, &Base::NewHeroModeExchange})
        check.Expect(packages->size() > 0, {.Table = packages->GetName()}, "needs a package");
}

void CheckMedalShop(ConsistencyCheck& check) {
    auto isHero = [](const ShopItemEntity& item) { return item.Reward.Type == LootType::Hero; };
    check.Expect(std::ranges::any_of(Base::NewHeroModeShop, isHero), {.Table = "NewHeroModeShop", .Column = "Reward"},
                 "needs the hero of the event");
}

void CheckWheelPrizes(ConsistencyCheck& check) {
    auto isAlwaysAvailable = [](const WheelOfFortuneEntity& prize) { return prize.Change > 0 && prize.Limit <= 0; };
    check.Expect(std::ranges::any_of(Base::WheelOfFortuneTable, isAlwaysAvailable), {.Table = "WheelOfFortune"},
                 "needs a prize with a weight and no limit");
    constexpr int sectorCount = 8;
    check.Expect(Base::WheelOfFortuneTable.size() == sectorCount, {.Table = "WheelOfFortune"},
                 "needs a prize for each of the eight sectors");
}

void CheckEventDates(ConsistencyCheck& check) {
    for (const EventModeEntity& event : Base::EventMode) {
        if (event.IsHoliday) continue;  // these events can end in the next year
        check.Expect(event.ActiveDate < event.ExpiredDate,
                     {.Table = "EventMode", .Column = "ExpiredDate", .Row = {{"EventId", int(event.Id)}}},
                     "must be later than ActiveDate");
    }
}
}  // namespace

void CheckEventTables(ConsistencyCheck& check) {
    CheckChristmasMissions(check);
    CheckNewHeroMissions(check);
    CheckBingoLineRewards(check);
    CheckPackages(check);
    CheckMedalShop(check);
    CheckWheelPrizes(check);
    CheckEventDates(check);
}
