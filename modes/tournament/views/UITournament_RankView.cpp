#include "modes/tournament/views/UITournament_RankView.h"

#include "engine/base/Format.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "save/events/Tournament.h"

COMPONENT(UITournament_RankView)

namespace {
// Returns the fill level of the progress bar, from 0 to 1. The bar is always full for the highest rank.
float GetProgress(int points, RankStarPair standing) {
    auto [last, next] = TournamentSave::GetRequiredPoints(standing);
    return next > last ? std::clamp(float(points - last) / float(next - last), 0.f, 1.f) : 1;
}

bool IsHighest(RankStarPair standing) { return UITournament_RankView::GetNextRank(standing) == standing; }

std::string GetPointsText() {
    const TournamentSave& record = Save::Tournament;
    if (IsHighest(record.GetRankAndStar())) return std::to_string(record.Point);
    return Format("{0}/{1}", record.Point, record.GetLastAndNextPointRequire().Next);
}

std::string GetPointsChangeText(int points, int change) {
    return Format(change > 0 ? "{0} <color=#00ff00>+{1}</color>" : "{0} <color=#ff0000>{1}</color>", points, change);
}
}  // namespace

RankStarPair UITournament_RankView::GetNextRank(RankStarPair standing) {
    if (standing.Star < Base::Tournament[standing.Rank].MaxStar) return {standing.Rank, standing.Star + 1};
    return Base::Tournament.Find(standing.Rank + 1) ? RankStarPair{standing.Rank + 1, 0} : standing;
}

void UITournament_RankView::SetView() {
    RankStarPair standing = Save::Tournament.GetRankAndStar();
    imgProgressFilled->Amount = GetProgress(Save::Tournament.Point, standing);
    txtPoint->SetText(GetPointsText());
    ShowRank(standing);
    ShowRankEmblem(standing.Rank);
}

RoutineHandle UITournament_RankView::StartRankChangeAnimation(int pointChange, RankStarPair previousStanding,
                                                              int previousPoints) {
    bool isFirstRank = previousStanding.Rank < 1;
    progressHandle.Kill();
    filling.Stop();
    imgProgressFilled->Amount = isFirstRank ? 0 : GetProgress(previousPoints, previousStanding);
    txtPoint->SetText(isFirstRank ? GetPointsText() : GetPointsChangeText(previousPoints, pointChange));
    ShowRank(previousStanding);
    ShowRankEmblem(previousStanding.Rank);
    Run(progressHandle, AnimateProgress(previousStanding, previousPoints));
    return progressHandle;
}

void UITournament_RankView::ShowRank(RankStarPair standing) {
    txtRankName->SetText(GetRankName(standing));
    ShowWonStars(largeStars, standing.Star);
    current->SetInfo(standing);
    next->SetInfo(GetNextRank(standing));
    next->Owner().SetActive(!IsHighest(standing));
    leaderboard->SetActive(IsHighest(standing));
}

void UITournament_RankView::ShowRankEmblem(int rank) {
    rankIconSkeleton->SetSkin(Format("Rank_{0}", rank));
    rankIconSkeleton->PlayLooping("idle");
}

Tween UITournament_RankView::AnimateProgressBar(float targetAmount) {
    auto fill = [this, from = imgProgressFilled->Amount, targetAmount](float t) {
        imgProgressFilled->Amount = Lerp(from, targetAmount, t);
    };
    return filling = Animate(Owner(), {.Seconds = timeProgressRankView}, fill);
}

Routine UITournament_RankView::AnimateProgress(RankStarPair previousStanding, int previousPoints) {
    RankStarPair currentRank = Save::Tournament.GetRankAndStar();
    co_await Seconds(.3);
    // Compares points instead of ranks, because a player can receive the first rank after a lost duel.
    if (Save::Tournament.Point > previousPoints) co_await AnimateRankUps(previousStanding);

    if (currentRank < previousStanding) {
        Sound::Play(currentRank.Rank < previousStanding.Rank ? "Tournament/tournament_rankdrop"
                                                             : "Tournament/tournament_stardown");
        imgProgressFilled->Amount = 1;
    }
    co_await AnimateProgressBar(GetProgress(Save::Tournament.Point, currentRank));
    ShowRank(currentRank);
    if (currentRank.Rank < previousStanding.Rank) ShowRankEmblem(currentRank.Rank);
    co_await Seconds(.25);
}

// Fills the bar and plays an animation for each rank that the player has gained.
Routine UITournament_RankView::AnimateRankUps(RankStarPair shownRank) {
    RankStarPair currentRank = Save::Tournament.GetRankAndStar();
    while (Save::Tournament.Point >= TournamentSave::GetRequiredPoints(shownRank).Next) {
        co_await AnimateProgressBar(1);
        Pulse(rankIconSkeleton->Owner(), .3f, .2f);
        Sound::Play("Tournament/tournament_starup");
        bool isLastRank = !Base::TournamentRank.Find(shownRank.Rank + 1);
        if (isLastRank) eff_Up_Medal->Play();
        else Sound::Play("Tournament/tournament_rankup");

        if (shownRank == currentRank) co_return;  // the player has the highest rank
        RankStarPair nextRank =
            isLastRank ? RankStarPair{shownRank.Rank, shownRank.Star + 1} : RankStarPair{shownRank.Rank + 1, 0};
        bool isReached = nextRank <= currentRank;  // if false, the player has only gained stars within the shown rank
        if (isReached) co_await AnimateNewRank(nextRank);
        imgProgressFilled->Amount = 0;
        if (!isReached) co_return;
        shownRank = nextRank;
    }
}

Routine UITournament_RankView::AnimateNewRank(RankStarPair newRank) {
    ShowRank(newRank);
    rankIconSkeleton->PlayLooping("atkLoop");
    co_await Seconds(.2);
    eff_rank_up_loop->Play();
    co_await Seconds(.3);
    eff_rank_up_ui->Play();
    eff_rank_up_loop->Stop();
    co_await Seconds(.2);
    ShowRankEmblem(newRank.Rank);
    Run(PlayRankUpAnimation());
    co_await Seconds(.05);
}

Routine UITournament_RankView::PlayRankUpAnimation() {
    co_await rankIconSkeleton->Play("atkUp");
    if (rankIconSkeleton->GetAnimationName() == "atkUp") rankIconSkeleton->PlayLooping("idle");
}
