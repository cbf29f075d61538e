#pragma once
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "engine/world/Tween.h"
#include "modes/tournament/views/UIRankViewItem.h"

// Shows the player's rank and the progress to the next star.
class UITournament_RankView : public Component {
public:
    Puppet* rankIconSkeleton = nullptr;  // has a skin for each rank
    std::vector<UITournament_StarItem*> largeStars;
    Text *txtRankName = nullptr, *txtPoint = nullptr;
    Text *txtStartPoints = nullptr, *txtEndPoints = nullptr;  // points at which the bar is empty and full
    // Badges of the current and the next rank, at both ends of the bar.
    UIRankViewItem *current = nullptr, *next = nullptr;
    Object* leaderboard = nullptr;  // replaces the next badge if the player has the highest rank
    Image* imgProgressFilled = nullptr;
    Object* effVictory = nullptr;
    // For the highest rank, and before and at the change to a new rank.
    Particles *eff_Up_Medal = nullptr, *eff_rank_up_loop = nullptr, *eff_rank_up_ui = nullptr;
    float timeProgressRankView = .3f;  // duration of the bar's animation in seconds
    FIELDS(rankIconSkeleton, largeStars, txtRankName, txtPoint, txtStartPoints, txtEndPoints, current, next,
           leaderboard, imgProgressFilled, effVictory, eff_Up_Medal, eff_rank_up_loop, eff_rank_up_ui,
           timeProgressRankView)

    // Shows the current rank without an animation.
    void SetView();
    // Animates the change from the previous rank to the current rank. `pointChange` is the number of points won, or
    // negative if points were lost. The returned handle can be used to wait for the end of the animation.
    RoutineHandle StartRankChangeAnimation(int pointChange, RankStarPair previousRank, int previousPoints);
    void SetActiveVictoryEffect(bool isEffectVisible) { effVictory->SetActive(isEffectVisible); }

    // Returns the rank and star that follow `rank`. Returns `rank` if it is the highest.
    static RankStarPair GetNextRank(RankStarPair rank);

private:
    // Returns the fill level of the progress bar, from 0 to 1. The bar is full if there is no further star or rank.
    static float GetProgress(int points, RankStarPair rank);
    static std::string GetPointsText();
    // Shows the state from which the animation starts.
    void ShowPreviousRank(int pointChange, RankStarPair previousRank, int previousPoints);
    void ShowRankNameAndStars(RankStarPair rank);
    void ShowRankEmblem(int rank);
    Tween AnimateProgressBar(float targetAmount);
    Routine AnimateProgress(RankStarPair previousRank, int previousPoints);
    void StartLossAnimation(bool hasLostRank);
    Routine AnimateRankUps(RankStarPair previousRank);
    Routine FillProgressBar(bool isInLastRank);
    void PlayFullBarEffects(bool isInLastRank);
    Routine AnimateNewRank(RankStarPair newRank);
    Routine GatherParticlesAtEmblem();
    Routine PlayRankUpAnimation();

    RoutineHandle progressHandle;
    Tween barAnimation;
};
