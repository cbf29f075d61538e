#include "modes/tournament/season/ScoreChange.h"

#include "modes/tournament/views/UITournament_RewardView.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/PlayerStat.h"
#include "services/analytics/FirebaseManager.h"

namespace {
void ReportResult(bool hasWon, RankStarPair previousRank, RankStarPair newRank) {
    if (hasWon) FirebaseManager::OnVictoryTournament();
    else FirebaseManager::OnLoseTournament();
    if (newRank > previousRank) FirebaseManager::OnRankUpTournament(newRank.Rank + newRank.Star);
}

// Returns the rewards for a battle. Returns an empty list if the player gave up early, because players could otherwise
// collect rewards without fighting.
std::vector<LootData> GetRewards(DuelResult result, RankStarPair rank) {
    if (result.IsGivenUp) return {};
    const TournamentRewardEntity& rewards = Base::GetRankReward(rank);
    return result.Won ? rewards.RewardVictory : rewards.RewardDefeat;
}

// Adds or subtracts the points for a battle. Returns the change, which is negative after a defeat.
int ChangePoints(bool hasWon) {
    const float playerPower = PlayerStat().Power();
    if (hasWon) {
        Save::Tournament.RecordVictory(Tuning().Tournament_VictoryPoint, playerPower);
        return Tuning().Tournament_VictoryPoint;
    }
    Save::Tournament.RecordDefeat(Tuning().Tournament_DefeatPoint, playerPower);
    return -Tuning().Tournament_DefeatPoint;
}
}  // namespace

ScoreChange ScoreChange::Apply(DuelResult result) {
    const TournamentSave& tournament = Save::Tournament;
    ScoreChange change{.PreviousRank = tournament.GetRankAndStar(), .PreviousPoints = tournament.Point};
    change.PointChange = ChangePoints(result.Won);
    const RankStarPair newRank = tournament.GetRankAndStar();
    ReportResult(result.Won, change.PreviousRank, newRank);
    change.Rewards = UITournament_RewardView::GrantAndMergeRewards(GetRewards(result, newRank));
    return change;
}
