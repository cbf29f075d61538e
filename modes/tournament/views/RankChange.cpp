// The animation of the rank view after a duel. AnimateProgress() shows its order: first all gained ranks one by one,
// then a lost star or rank, and finally the progress within the current star.
//
// For example, the player gets from rank 2 with one star to rank 3 with one star, and is halfway to the next star. The
// bar fills up, rank 3 appears, the bar fills up once more for the star, and then from empty to one half. If the player
// loses a star, the bar starts full and shrinks to the remaining progress.
#include "engine/base/Format.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "save/events/Tournament.h"

namespace {
std::string GetPointsChangeText(int points, int change) {
    const bool hasWonPoints = change > 0;
    const char* format = hasWonPoints ? "{0} <color=green>+{1}</color>" : "{0} <color=red>{1}</color>";
    return Format(format, points, change);
}

// Whether there is no further rank. The player can still earn stars in the last rank.
bool IsLastRank(int rank) { return !Base::TournamentRank.Find(rank + 1); }

bool HasPointsForNextStar(RankStarPair rank) {
    const int pointsForNextStar = TournamentSave::GetRequiredPoints(rank).Next;
    return Save::Tournament.Point >= pointsForNextStar;
}

// Returns the rank that the animation shows after `rank`. Only in the last rank, the animation shows each star.
RankStarPair GetNextAnimatedRank(RankStarPair rank) {
    if (IsLastRank(rank.Rank)) return {.Rank = rank.Rank, .Star = rank.Star + 1};
    return {.Rank = rank.Rank + 1, .Star = 0};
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

Tween UITournament_RankView::AnimateProgressBar(float targetAmount) {
    auto fillBar = [this, startAmount = imgProgressFilled->Amount, targetAmount](float progress) {
        imgProgressFilled->Amount = Lerp(startAmount, targetAmount, progress);
    };
    barAnimation = Animate(Owner(), {.Seconds = timeProgressRankView}, fillBar);
    return barAnimation;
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

// Fills the progress bar and plays a sound. AnimateProgress() then shrinks the bar to the player's progress towards the
// lost star.
void UITournament_RankView::StartLossAnimation(bool hasLostRank) {
    Sound::Play(hasLostRank ? "Tournament/tournament_rankdrop" : "Tournament/tournament_stardown");
    imgProgressFilled->Amount = 1;
}

// Fills the bar and plays an animation for each rank that the player has gained. If the player has also gained stars
// of the current rank, fills the bar once more.
Routine UITournament_RankView::AnimateRankUps(RankStarPair previousRank) {
    const RankStarPair currentRank = Save::Tournament.GetRankAndStar();
    RankStarPair shownRank = previousRank;
    while (GetNextAnimatedRank(shownRank) <= currentRank) {
        co_await FillProgressBar(shownRank.Rank);
        shownRank = GetNextAnimatedRank(shownRank);
        co_await AnimateNewRank(shownRank);
        imgProgressFilled->Amount = 0;
    }
    if (HasPointsForNextStar(shownRank)) co_await FillProgressBar(shownRank.Rank);
    const bool startsNextStar = shownRank < currentRank;
    if (startsNextStar) imgProgressFilled->Amount = 0;
}

Routine UITournament_RankView::FillProgressBar(int rank) {
    constexpr float full = 1;
    co_await AnimateProgressBar(full);
    PlayFullBarEffects(IsLastRank(rank));
}

void UITournament_RankView::PlayFullBarEffects(bool isHighestRank) {
    constexpr float growth = .3f;    // fraction of the normal size
    constexpr float duration = .2f;  // seconds
    Pulse(rankIconSkeleton->Owner(), growth, duration);
    Sound::Play("Tournament/tournament_starup");
    if (isHighestRank) eff_Up_Medal->Play();
    else Sound::Play("Tournament/tournament_rankup");
}

Routine UITournament_RankView::AnimateNewRank(RankStarPair newRank) {
    constexpr double burstDuration = .2, delayAfterNewEmblem = .05;  // seconds
    ShowRankNameAndStars(newRank);
    co_await GatherParticlesAtEmblem();
    eff_rank_up_ui->Play();  // the gathered particles burst
    eff_rank_up_loop->Stop();
    co_await Seconds(burstDuration);
    ShowRankEmblem(newRank.Rank);
    Run(PlayRankUpAnimation());
    co_await Seconds(delayAfterNewEmblem);
}

Routine UITournament_RankView::GatherParticlesAtEmblem() {
    constexpr double delay = .2, duration = .3;  // seconds
    rankIconSkeleton->PlayLooping("atkLoop");
    co_await Seconds(delay);
    eff_rank_up_loop->Play();
    co_await Seconds(duration);
}

Routine UITournament_RankView::PlayRankUpAnimation() {
    co_await rankIconSkeleton->Play("atkUp");
    const bool wasReplaced = rankIconSkeleton->GetAnimationName() != "atkUp";
    if (!wasReplaced) rankIconSkeleton->PlayLooping("idle");
}
