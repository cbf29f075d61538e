/*
 * Tests the tables of the events against rules that the events depend on. CheckEventTables passes
 * each condition to Expect, together with the place and the message for a failure. It covers
 * missions that could never be completed, the rewards for bingo lines, the prizes of the wheel and
 * the dates of events.
 */
#include "content/check/ConsistencyCheck.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"

namespace {
// Nobody could ever do a mission of a kind that its event does not count.
template <class Missions, class Kind>
void FitMissions(ConsistencyCheck& fit, const Missions& missions, const char* table,
                 std::initializer_list<Kind> uncounted) {
    for (auto& mission : missions)
        fit.Expect(std::ranges::count(uncounted, mission.Type) == 0, {table, "Type", {{"Type", mission.Type}}},
                   "nothing counts " + NameOf(mission.Type));
}
}  // namespace

void CheckEventTables(ConsistencyCheck& fit) {
    using NewHero = NewHeroModeMissionType;
    FitMissions(fit, Base::ChristmasMission, "ChristmasMission",
                {ChristmasMissionType::PlayBattle, ChristmasMissionType::DefeatEnemy});
    FitMissions(fit, Base::NewHeroModeMission, "NewHeroModeMission",
                {NewHero::PlayTitan, NewHero::KillTitanByPlayer, NewHero::KillPlayerByTitan, NewHero::BecomeTitan,
                 NewHero::TopOne, NewHero::Login});

    constexpr int sideOfCard = 5;
    std::map<BingoType, int> lines;
    // The operator [] starts a new type at 0, so a type without rows reads as 0 below and fails
    // the comparison.
    for (auto& line : Base::BingoRewardTable) lines[line.Type]++;
    bool hasStraightLines = lines[BingoType::Up] == sideOfCard && lines[BingoType::Left] == sideOfCard &&
                            lines[BingoType::Right] == sideOfCard;
    bool hasDiagonals =
        lines[BingoType::LeftToDownRightDiagonalUP] == 1 && lines[BingoType::RightToDownLeftDiagonalUP] == 1;
    fit.Expect(hasStraightLines && hasDiagonals, "BingoReward",
               "needs five rows each of Up, Left and Right, and one of each diagonal");

    bool alwaysWins = false;
    // One matching prize is enough. A prize with Change 0 or a Limit above 0 does not count,
    // because the wheel must still have something to give when all limited prizes are used up.
    for (auto& slot : Base::WheelOfFortuneTable) alwaysWins |= slot.Change > 0 && slot.Limit <= 0;
    fit.Expect(alwaysWins, "WheelOfFortune", "needs a prize with a weight and no limit");
    fit.Expect(Base::WheelOfFortuneTable.size() == 8, "WheelOfFortune", "needs a prize for each of the eight sectors");

    // Holiday events pass with any dates. For the others, equal dates fail too, because the
    // comparison is strict.
    for (auto& event : Base::EventMode)
        fit.Expect(event.IsHoliday || event.ActiveDate < event.ExpiredDate,
                   {"EventMode", "ExpiredDate", {{"EventId", int(event.Id)}}}, "it ends before it begins");
}
