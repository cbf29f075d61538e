#include "modes/tournament/screens/UITournamentEndSeason.h"

#include "modes/tournament/season/RankedSeason.h"
#include "save/events/Tournament.h"

COMPONENT(UITournamentEndSeason, UIBackableView)

void UITournamentEndSeason::Show() {
    RankStarPair reached = Save::Tournament.Standing();
    UIBackableView::Show();
    lastSeason->SetInfo(reached);
    txtLastRank->Set(NameOfStanding(reached));
    nextSeason->SetInfo({});

    rewardView->SetReward(Base::RewardOfRank(reached).RewardSeason);
    Save::Tournament.Clear();
    Save::Tournament.Save();
    RankedSeason::Join();
}
