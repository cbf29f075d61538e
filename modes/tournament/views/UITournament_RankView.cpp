#include "modes/tournament/views/UITournament_RankView.h"

#include "engine/base/Format.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "save/events/Tournament.h"

COMPONENT(UITournament_RankView);

namespace {
// Returns the fill level of the progress bar, from 0 to 1. The bar is full if there is no further star or rank.
float GetProgress(int points, RankStarPair rank) {
    const auto [pointsForCurrentStar, pointsForNextStar] = TournamentSave::GetRequiredPoints(rank);
    const bool hasNextStar = pointsForNextStar > pointsForCurrentStar;
    if (!hasNextStar) return 1;
    const float earnedPoints = float(points - pointsForCurrentStar);
    const float requiredPoints = float(pointsForNextStar - pointsForCurrentStar);
    return std::clamp(earnedPoints / requiredPoints, 0.f, 1.f);
}

bool IsHighest(RankStarPair rank) { return UITournament_RankView::GetNextRank(rank) == rank; }

std::string GetPointsText() {
    const int points = Save::Tournament.Point;
    const RankStarPair rank = Save::Tournament.GetRankAndStar();
    if (IsHighest(rank)) return std::to_string(points);
    const int pointsForNextStar = TournamentSave::GetRequiredPoints(rank).Next;
    return Format("{0}/{1}", points, pointsForNextStar);
}

std::string GetPointsChangeText(int points, int change) {
    const bool hasWonPoints = change > 0;
    const char* format = hasWonPoints ? "{0} <color=green>+{1}</color>" : "{0} <color=red>{1}</color>";
    return Format(format, points, change);
}

bool IsHighestRankNumber(int rankNumber) { return !Base::TournamentRank.Find(rankNumber + 1); }

bool HasPointsForNextStar(RankStarPair rank) {
    const int pointsForNextStar = TournamentSave::GetRequiredPoints(rank).Next;
    return Save::Tournament.Point >= pointsForNextStar;
}

// Returns the rank that the animation shows after `rank`. Only in the highest rank, the animation shows each star.
RankStarPair GetNextAnimatedRank(RankStarPair rank) {
    if (IsHighestRankNumber(rank.Rank)) return {.Rank = rank.Rank, .Star = rank.Star + 1};
    return {.Rank = rank.Rank + 1, .Star = 0};
}
}  // namespace

RankStarPair UITournament_RankView::GetNextRank(RankStarPair rank) {
    const bool hasNextStar = rank.Star < Base::Tournament[rank.Rank].MaxStar;
    if (hasNextStar) return {.Rank = rank.Rank, .Star = rank.Star + 1};
    const bool hasNextRank = Base::Tournament.Find(rank.Rank + 1);
    return hasNextRank ? RankStarPair{.Rank = rank.Rank + 1, .Star = 0} : rank;
}

void UITournament_RankView::SetView() {
    const RankStarPair rank = Save::Tournament.GetRankAndStar();
    imgProgressFilled->Amount = GetProgress(Save::Tournament.Point, rank);
    txtPoint->SetText(GetPointsText());
    ShowRankNameAndStars(rank);
    ShowRankEmblem(rank.Rank);
}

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
    PlayFullBarEffects(IsHighestRankNumber(rank));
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
    BurstParticlesAtEmblem();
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

void UITournament_RankView::BurstParticlesAtEmblem() {
    eff_rank_up_ui->Play();
    eff_rank_up_loop->Stop();
}

Routine UITournament_RankView::PlayRankUpAnimation() {
    co_await rankIconSkeleton->Play("atkUp");
    const bool wasReplaced = rankIconSkeleton->GetAnimationName() != "atkUp";
    if (!wasReplaced) rankIconSkeleton->PlayLooping("idle");
}
