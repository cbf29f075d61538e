// The player's rank in duels: a name, an emblem, stars, and a bar with the progress to the next star. RankChange.cpp
// animates changes after a duel.
#include "modes/tournament/views/UITournament_RankView.h"

#include "engine/base/Format.h"
#include "modes/tournament/views/BarMovements.h"
#include "save/events/Tournament.h"

COMPONENT(UITournament_RankView);

namespace {
// Whether this is the last star of the last rank.
bool IsHighest(RankStarPair rank) { return UITournament_RankView::GetNextRank(rank) == rank; }
}  // namespace

RankStarPair UITournament_RankView::GetNextRank(RankStarPair rank) {
    const bool hasNextStar = rank.Star < Base::Tournament[rank.Rank].MaxStar;
    if (hasNextStar) return {.Rank = rank.Rank, .Star = rank.Star + 1};
    const bool hasNextRank = Base::Tournament.Find(rank.Rank + 1);
    return hasNextRank ? RankStarPair{.Rank = rank.Rank + 1, .Star = 0} : rank;
}

void UITournament_RankView::SetView() {
    const RankStarPair rank = Save::Tournament.GetRankAndStar();
    imgProgressFilled->Amount = GetBarLevel({rank, Save::Tournament.Point});
    txtPoint->SetText(GetPointsText());
    ShowRankNameAndStars(rank);
    ShowRankEmblem(rank.Rank);
}

void UITournament_RankView::ShowRankNameAndStars(RankStarPair rank) {
    const bool isHighest = IsHighest(rank);
    txtRankName->SetText(GetRankName(rank));
    ShowWonStars(largeStars, rank.Star);
    const auto [pointsForCurrentStar, pointsForNextStar] = TournamentSave::GetRequiredPoints(rank);
    txtStartPoints->SetText(std::to_string(pointsForCurrentStar));
    txtEndPoints->SetText(std::to_string(pointsForNextStar));
    for (Text* points : {txtStartPoints, txtEndPoints}) points->Owner().SetActive(!isHighest);
    current->SetInfo(rank);
    next->SetInfo(GetNextRank(rank));
    next->Owner().SetActive(!isHighest);
    leaderboard->SetActive(isHighest);
}

void UITournament_RankView::ShowRankEmblem(int rank) {
    rankIconSkeleton->SetSkin(Format("Rank_{0}", rank));
    rankIconSkeleton->PlayLooping("idle");
}

std::string UITournament_RankView::GetPointsText() {
    const int points = Save::Tournament.Point;
    const RankStarPair rank = Save::Tournament.GetRankAndStar();
    if (IsHighest(rank)) return std::to_string(points);
    const int pointsForNextStar = TournamentSave::GetRequiredPoints(rank).Next;
    return Format("{0}/{1}", points, pointsForNextStar);
}
