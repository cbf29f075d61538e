#pragma once
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "engine/world/Tween.h"
#include "modes/tournament/views/UIRankViewItem.h"

// The player's rank as an emblem, and a bar that leads from his star to the next one.
class UITournament_RankView : public Component {
public:
    Puppet* rankIconSkeleton = nullptr;  // a skin for each rank
    std::vector<UITournament_StarItem*> largeStars;
    Text *txtRankName = nullptr, *txtPoint = nullptr;
    UIRankViewItem *current = nullptr, *next = nullptr;  // at the two ends of the bar
    Object* leaderboard = nullptr;                       // takes the place of the next star where there is none
    Image* imgProgressFilled = nullptr;
    Object* effVictory = nullptr;
    Particles *eff_Up_Medal = nullptr, *eff_rank_up_loop = nullptr, *eff_rank_up_ui = nullptr;
    float timeProgressRankView = .3f;  // seconds in which the bar fills
    FIELDS(rankIconSkeleton, largeStars, txtRankName, txtPoint, current, next, leaderboard, imgProgressFilled,
           effVictory, eff_Up_Medal, eff_rank_up_loop, eff_rank_up_ui, timeProgressRankView)

    // Shows where he stands.
    void SetView();
    // Plays the way there from where he stood before he won so many points, or lost them if below 0. The answer can be
    // waited for.
    RoutineHandle SetView(int rewardPoint, RankStarPair previousStanding, int pointsBefore);
    void SetActiveVictoryEffect(bool visible) { effVictory->SetActive(visible); }

    // One star further; the highest standing stays.
    static RankStarPair GetNextRank(RankStarPair standing);

private:
    void UpdateView(RankStarPair standing);
    void ShowRankEmblem(int rank);
    Tween FillProgressTo(float amount);
    Routine AnimateProgress(RankStarPair previousStanding, int pointsBefore);
    Routine AnimateRankUps(RankStarPair shownStanding);
    Routine CelebrateRank(RankStarPair reached);
    Routine PlayRankUpAnimation();

    RoutineHandle progressHandle;
    Tween filling;
};
