#pragma once
#include "modes/tournament/views/UIRankViewItem.h"
#include "modes/tournament/views/UITournament_RewardView.h"
#include "panels/UIView.h"

// The end of a season.
class UITournamentEndSeason : public UIBackableView {
public:
    UIRankViewItem *lastSeason = nullptr, *nextSeason = nullptr;
    Text* txtLastRank = nullptr;
    UITournament_RewardView* rewardView = nullptr;
    FIELDS(lastSeason, nextSeason, txtLastRank, rewardView)

    // Pays for the standing that was reached and lets the player begin the new season without a rank, all in one go.
    void Show() override;
};
