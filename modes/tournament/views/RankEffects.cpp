// The effects that celebrate a new star or rank after a duel. RankChange.cpp contains the order in which they play.
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "modes/tournament/views/UITournament_RankView.h"

void UITournament_RankView::PlayFullBarEffects(bool isInLastRank) {
    constexpr float growth = .3f;    // fraction of the normal size
    constexpr float duration = .2f;  // seconds
    Pulse(rankIconSkeleton->Owner(), growth, duration);
    Sound::Play("Tournament/tournament_starup");
    if (isInLastRank) eff_Up_Medal->Play();
    else Sound::Play("Tournament/tournament_rankup");
}

// Gathers particles at the emblem, which then burst and reveal the new emblem.
Routine UITournament_RankView::AnimateNewRank(RankStarPair newRank) {
    constexpr double burstDuration = .2, delayAfterNewEmblem = .05;  // seconds
    ShowRankNameAndStars(newRank);
    co_await GatherParticlesAtEmblem();
    eff_rank_up_ui->Play();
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
