// The animation of the rank view after a duel. BarMovements.cpp determines how the progress bar moves, and
// AnimateProgress() plays these movements one after the other.
#include "engine/base/Format.h"
#include "engine/sound/Sound.h"
#include "modes/tournament/views/BarMovements.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "save/events/Tournament.h"

namespace {
std::string GetPointsChangeText(int points, int change) {
    const bool hasWonPoints = change > 0;
    const char* format = hasWonPoints ? "{0} <color=green>+{1}</color>" : "{0} <color=red>{1}</color>";
    return Format(format, points, change);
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
    imgProgressFilled->Amount = GetBarLevel({previousRank, previousPoints});
    txtPoint->SetText(hadRank ? GetPointsChangeText(previousPoints, pointChange) : GetPointsText());
    ShowRankNameAndStars(previousRank);
    ShowRankEmblem(previousRank.Rank);
}

Routine UITournament_RankView::AnimateProgress(RankStarPair previousRank, int previousPoints) {
    constexpr double delayBeforeStart = .3, delayAfterEnd = .25;  // seconds
    const RankStarPair currentRank = Save::Tournament.GetRankAndStar();
    const bool hasLostStar = currentRank < previousRank, hasLostRank = currentRank.Rank < previousRank.Rank;
    co_await Seconds(delayBeforeStart);
    if (hasLostStar) Sound::Play(hasLostRank ? "Tournament/tournament_rankdrop" : "Tournament/tournament_stardown");
    for (const BarMovement& movement :
         GetBarMovements({previousRank, previousPoints}, {currentRank, Save::Tournament.Point})) {
        imgProgressFilled->Amount = movement.Start;
        co_await AnimateProgressBar(movement.End);
        if (movement.HasWonStar) PlayFullBarEffects(IsLastRank(movement.Rank.Rank));
        if (movement.NewRank) co_await AnimateNewRank(*movement.NewRank);
    }
    ShowRankNameAndStars(currentRank);
    if (hasLostRank) ShowRankEmblem(currentRank.Rank);
    co_await Seconds(delayAfterEnd);
}

Tween UITournament_RankView::AnimateProgressBar(float targetAmount) {
    auto fillBar = [this, startAmount = imgProgressFilled->Amount, targetAmount](float progress) {
        imgProgressFilled->Amount = Lerp(startAmount, targetAmount, progress);
    };
    barAnimation = Animate(Owner(), {.Seconds = timeProgressRankView}, fillBar);
    return barAnimation;
}
