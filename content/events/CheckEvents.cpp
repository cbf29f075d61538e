#include "content/check/ConsistencyCheck.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"

namespace {
// Checks that an event has no missions of the types in `uncounted`. The event does not count these types, so players
// could never complete such missions.
template <class Missions, class Kind>
void CheckMissionTypes(ConsistencyCheck& check, const Missions& missions, const char* table,
                       std::initializer_list<Kind> uncounted) {
    for (auto& mission : missions)
        check.Expect(std::ranges::count(uncounted, mission.Type) == 0, {table, "Type", {{"Type", mission.Type}}},
                     "the event does not count " + GetEnumName(mission.Type));
}
}  // namespace

void CheckEventTables(ConsistencyCheck& check) {
    using NewHero = NewHeroModeMissionType;
    CheckMissionTypes(check, Base::ChristmasMission, "ChristmasMission",
                      {ChristmasMissionType::PlayBattle, ChristmasMissionType::DefeatEnemy});
    CheckMissionTypes(check, Base::NewHeroModeMission, "NewHeroModeMission",
                      {NewHero::PlayTitan, NewHero::KillTitanByPlayer, NewHero::KillPlayerByTitan, NewHero::BecomeTitan,
                       NewHero::TopOne, NewHero::Login});

    constexpr int cardSize = 5;
    std::map<BingoType, int> lines;
    for (auto& line : Base::BingoRewardTable) lines[line.Type]++;
    bool hasStraightLines =
        lines[BingoType::Up] == cardSize && lines[BingoType::Left] == cardSize && lines[BingoType::Right] == cardSize;
    bool hasDiagonals =
        lines[BingoType::LeftToDownRightDiagonalUP] == 1 && lines[BingoType::RightToDownLeftDiagonalUP] == 1;
    check.Expect(hasStraightLines && hasDiagonals, "BingoReward",
                 "needs five rows each of Up, Left and Right, and one of each diagonal");

    bool hasUnlimitedPrize = false;
    for (auto& slot : Base::WheelOfFortuneTable) hasUnlimitedPrize |= slot.Change > 0 && slot.Limit <= 0;
    check.Expect(hasUnlimitedPrize, "WheelOfFortune", "needs a prize with a weight and no limit");
    constexpr int wheelSectors = 8;
    check.Expect(Base::WheelOfFortuneTable.size() == wheelSectors, "WheelOfFortune",
                 "needs a prize for each of the eight sectors");

    for (auto& event : Base::EventMode)
        check.Expect(event.IsHoliday || event.ActiveDate < event.ExpiredDate,
                     {"EventMode", "ExpiredDate", {{"EventId", int(event.Id)}}}, "must be later than ActiveDate");
}
