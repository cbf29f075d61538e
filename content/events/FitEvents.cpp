#include "content/arena/Arena.h"
#include "content/arena/Tournament.h"
#include "content/bosses/DailyBoss.h"
#include "content/check/Fit.h"
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"
#include "content/seasonal/Christmas.h"
#include "content/seasonal/EventMode.h"

namespace {
// The stars of all ranks together make one ladder.
template <class Ranks>
void FitLadder(Fit& fit, const Ranks& ranks, const char* table) {
    int last = INT_MIN;
    for (auto& rank : ranks) {
        if (rank.MaxStar == 0) continue;
        std::string whose = "rank " + std::to_string(rank.RankId);
        fit.Need(int(rank.Points.size()) == rank.MaxStar + 1, table,
                 whose + " needs a threshold for each star from 0 up");
        for (int points : rank.Points) {
            fit.Need(points > last, table, whose + " must ask for more than what comes before");
            last = points;
        }
    }
}

// Nobody could ever do a mission of a kind that its event does not count.
template <class Missions, class Kind>
void FitMissions(Fit& fit, const Missions& missions, const char* table, std::initializer_list<Kind> uncounted) {
    for (auto& mission : missions)
        fit.Need(std::ranges::count(uncounted, mission.Type) == 0, table, "nothing counts " + NameOf(mission.Type));
}
}  // namespace

void FitEvents(Fit& fit) {
    using NewHero = NewHeroModeMissionType;
    FitMissions(fit, Base::ChristmasMission, "ChristmasMission",
                {ChristmasMissionType::PlayBattle, ChristmasMissionType::DefeatEnemy});
    FitMissions(fit, Base::NewHeroModeMission, "NewHeroModeMission",
                {NewHero::PlayTitan, NewHero::KillTitanByPlayer, NewHero::KillPlayerByTitan, NewHero::BecomeTitan,
                 NewHero::TopOne, NewHero::Login});

    FitLadder(fit, Base::Tournament, "Tournament");
    FitLadder(fit, Base::TournamentRank, "TournamentRank");
    for (auto& rank : Base::Tournament)
        for (int star = 0; star <= rank.MaxStar; star++) {
            std::string standing = std::to_string(rank.RankId) + " with star " + std::to_string(star);
            fit.Need(rank.MaxStar == 0 || Base::GetOpponentByRank(rank.RankId, star), "TournamentOpponent",
                     "needs an opponent for rank " + standing);
            fit.Need(Base::TournamentReward.Find({rank.RankId, star}), "TournamentReward",
                     "needs a row for rank " + standing);
        }
    fit.Need(Base::RankOfPoints(0), "RankPvP", "needs a row for 0 points");

    std::map<BingoType, int> lines;
    for (auto& line : Base::BingoRewardTable) lines[line.Type]++;
    fit.Need(lines[BingoType::Up] == 5 && lines[BingoType::Left] == 5 && lines[BingoType::Right] == 5 &&
                 lines[BingoType::LeftToDownRightDiagonalUP] == 1 && lines[BingoType::RightToDownLeftDiagonalUP] == 1,
             "BingoReward", "needs five rows each of Up, Left and Right, and one of each diagonal");

    for (auto& boss : Base::DailyBossEnemy)
        fit.Need(boss.Id != boss.Elite, "DailyBossEnemy", std::to_string(boss.Id) + " cannot be its own companion");

    bool alwaysWins = false;
    for (auto& slot : Base::WheelOfFortuneTable) alwaysWins |= slot.Change > 0 && slot.Limit <= 0;
    fit.Need(alwaysWins, "WheelOfFortune", "needs a prize with a weight and no limit");
    fit.Need(Base::WheelOfFortuneTable.size() == 8, "WheelOfFortune", "needs a prize for each of the eight sectors");

    for (auto& event : Base::EventMode)
        fit.Need(event.IsHoliday || event.ActiveDate < event.ExpiredDate, "EventMode",
                 NameOf(event.Id) + " ends before it begins");
}
