// The animation of the rank view after a duel. AnimateProgress() shows its order: first all gained ranks one by one,
// then a lost star or rank, and finally the progress within the current star.
//
// For example, the player gets from rank 2 with one star to rank 3 with one star, and is halfway to the next star. The
// bar fills up, rank 3 appears, the bar fills up once more for the star, and then from empty to one half. If the player
// loses a star, the bar starts full and shrinks to the remaining progress.
#include "engine/base/Format.h"
#include "engine/sound/Sound.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "save/events/Tournament.h"

namespace {
std::string GetPointsChangeText(int points, int change) {
    const bool hasWonPoints = change > 0;
    const char* format = hasWonPoints ? "{0} <color=green>+{1}</color>" : "{0} <color=red>{1}</color>";
    return Format(format, points, change);
}

bool IsLastRank(int rank) { return !Base::TournamentRank.Find(rank + 1); }

// Returns what the animation shows one by one while the player rises from `previousRank` to `currentRank`: each new
// rank, and then each star of the last rank. This rank has no successor, but the player can still earn stars in it.
std::vector<RankStarPair> GetGainedRanks(RankStarPair previousRank, RankStarPair currentRank) {
    std::vector<RankStarPair> gainedRanks;
    RankStarPair rank = previousRank;
    while (true) {
        if (IsLastRank(rank.Rank)) rank.Star++;
        else rank = {.Rank = rank.Rank + 1, .Star = 0};
        if (rank > currentRank) return gainedRanks;
        gainedRanks.push_back(rank);
    }
}
}  // namespace

RoutineHandle UITournament_RankView::StartRankChangeAnimation(int pointChange, RankStarPair previousRank,
                                                              int previousPoints) {
    progressHandle.Kill();
    barAnimation.Stop();
    ShowPreviousRank(pointChange, previousRank, previousPoints);
    Run(progressHandle, AnimateProgress(previousRank, previousPoints));
    return progressHandle;
}

void UITournament_RankView::ShowPreviousRank(int pointChange, RankStarPair previousRank, int previousPoints) {
    const bool hadRank = previousRank.Rank >= 1;
    imgProgressFilled->Amount = hadRank ? GetProgress(previousPoints, previousRank) : 0;
    txtPoint->SetText(hadRank ? GetPointsChangeText(previousPoints, pointChange) : GetPointsText());
    ShowRankNameAndStars(previousRank);
    ShowRankEmblem(previousRank.Rank);
}

Routine UITournament_RankView::AnimateProgress(RankStarPair previousRank, int previousPoints) {
    constexpr double delayBeforeStart = .3, delayAfterEnd = .25;  // seconds
    const RankStarPair currentRank = Save::Tournament.GetRankAndStar();
    co_await Seconds(delayBeforeStart);
    // Compares the points instead of using the result of the duel. The last placement duel gives the player a first
    // rank and points, even if the player has lost that duel.
    const bool hasWonPoints = Save::Tournament.Point > previousPoints;
    if (hasWonPoints) co_await AnimateRankUps(previousRank);
    const bool hasLostStar = currentRank < previousRank;
    const bool hasLostRank = currentRank.Rank < previousRank.Rank;
    if (hasLostStar) StartLossAnimation(hasLostRank);
    co_await AnimateProgressBar(GetProgress(Save::Tournament.Point, currentRank));
    ShowRankNameAndStars(currentRank);
    if (hasLostRank) ShowRankEmblem(currentRank.Rank);
    co_await Seconds(delayAfterEnd);
}

Routine UITournament_RankView::AnimateRankUps(RankStarPair previousRank) {
    const RankStarPair currentRank = Save::Tournament.GetRankAndStar();
    RankStarPair shownRank = previousRank;
    for (RankStarPair gainedRank : GetGainedRanks(previousRank, currentRank)) {
        co_await FillProgressBar(IsLastRank(shownRank.Rank));
        co_await AnimateNewRank(gainedRank);
        imgProgressFilled->Amount = 0;
        shownRank = gainedRank;
    }
    // The bar fills up once more if the player has also gained stars of the new rank.
    const int pointsForNextStar = TournamentSave::GetRequiredPoints(shownRank).Next;
    if (Save::Tournament.Point >= pointsForNextStar) co_await FillProgressBar(IsLastRank(shownRank.Rank));
    const bool hasGainedStars = shownRank < currentRank;
    if (hasGainedStars) imgProgressFilled->Amount = 0;
}

Routine UITournament_RankView::FillProgressBar(bool isInLastRank) {
    constexpr float full = 1;
    co_await AnimateProgressBar(full);
    PlayFullBarEffects(isInLastRank);
}

// Fills the progress bar and plays a sound. AnimateProgress() then shrinks the bar to the player's progress towards the
// lost star.
void UITournament_RankView::StartLossAnimation(bool hasLostRank) {
    Sound::Play(hasLostRank ? "Tournament/tournament_rankdrop" : "Tournament/tournament_stardown");
    imgProgressFilled->Amount = 1;
}

Tween UITournament_RankView::AnimateProgressBar(float targetAmount) {
    auto fillBar = [this, startAmount = imgProgressFilled->Amount, targetAmount](float progress) {
        imgProgressFilled->Amount = Lerp(startAmount, targetAmount, progress);
    };
    barAnimation = Animate(Owner(), {.Seconds = timeProgressRankView}, fillBar);
    return barAnimation;
}
