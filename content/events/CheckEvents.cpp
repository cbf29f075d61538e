#include "content/check/ConsistencyCheck.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"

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

int CountLineRewards(BingoType position) {
    return int(std::ranges::count(Base::BingoRewardTable, position, &BingoRewardEntity::Type));
}

// Checks the rewards for complete lines, which the game shows around the bingo card. A column has a reward above the
// card, and a row has one at each end.
void CheckBingoLineRewards(ConsistencyCheck& check) {
    constexpr int cardSize = 5;  // rows and columns
    const bool hasColumnRewards = CountLineRewards(BingoType::Up) == cardSize;
    const bool hasRowRewards =
        CountLineRewards(BingoType::Left) == cardSize && CountLineRewards(BingoType::Right) == cardSize;
    const bool hasDiagonalRewards = CountLineRewards(BingoType::LeftToDownRightDiagonalUP) == 1 &&
                                    CountLineRewards(BingoType::RightToDownLeftDiagonalUP) == 1;
    check.Expect(hasColumnRewards && hasRowRewards && hasDiagonalRewards, {.Table = "BingoReward"},
                 "needs five rows each of Up, Left and Right, and one of each diagonal");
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
    CheckWheelPrizes(check);
    CheckEventDates(check);
}
