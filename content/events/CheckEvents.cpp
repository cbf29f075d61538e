#include "content/check/ConsistencyCheck.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"

namespace {
// Checks that an event has no missions of the types in `uncountedTypes`. The event does not count these types, so
// players could never complete such missions.
template <class Missions, class MissionType>
void CheckMissionTypes(ConsistencyCheck& check, const Missions& missions, const char* tableName,
                       std::initializer_list<MissionType> uncountedTypes) {
    for (const auto& mission : missions) {
        const bool isCounted = std::ranges::count(uncountedTypes, mission.Type) == 0;
        check.Expect(isCounted, {.Table = tableName, .Column = "Type", .Row = {{"Type", mission.Type}}},
                     "the event does not count " + GetEnumName(mission.Type));
    }
}

int CountBingoLines(BingoType lineType) {
    return int(std::ranges::count(Base::BingoRewardTable, lineType, &BingoRewardEntity::Type));
}

void CheckBingoLines(ConsistencyCheck& check) {
    constexpr int cardSize = 5;
    const bool hasStraightLines = CountBingoLines(BingoType::Up) == cardSize &&
                                  CountBingoLines(BingoType::Left) == cardSize &&
                                  CountBingoLines(BingoType::Right) == cardSize;
    const bool hasDiagonals = CountBingoLines(BingoType::LeftToDownRightDiagonalUP) == 1 &&
                              CountBingoLines(BingoType::RightToDownLeftDiagonalUP) == 1;
    check.Expect(hasStraightLines && hasDiagonals, {.Table = "BingoReward"},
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
    using NewHero = NewHeroModeMissionType;
    CheckMissionTypes(check, Base::ChristmasMission, "ChristmasMission",
                      {ChristmasMissionType::PlayBattle, ChristmasMissionType::DefeatEnemy});
    CheckMissionTypes(check, Base::NewHeroModeMission, "NewHeroModeMission",
                      {NewHero::PlayTitan, NewHero::KillTitanByPlayer, NewHero::KillPlayerByTitan, NewHero::BecomeTitan,
                       NewHero::TopOne, NewHero::Login});
    CheckBingoLines(check);
    CheckWheelPrizes(check);
    CheckEventDates(check);
}
