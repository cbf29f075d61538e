#include "engine/sound/Sound.h"
#include "engine/world/Scene.h"
#include "framework/Events.h"
#include "modes/tournament/duel/Duel.h"
#include "modes/tournament/views/UITournament_NoRankView.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "modes/tournament/views/UITournament_RewardView.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UILoading.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/PlayerStat.h"
#include "services/analytics/FirebaseManager.h"

namespace {
void ReportResult(bool hasWon, RankStarPair previousRank, RankStarPair newRank) {
    if (hasWon) FirebaseManager::OnVictoryTournament();
    else FirebaseManager::OnLoseTournament();
    const bool hasRisen = newRank > previousRank;
    if (hasRisen) FirebaseManager::OnRankUpTournament(newRank.Rank + newRank.Star);
}

// The effect of a match on the player's rank and points, and the rewards.
struct ScoreChange {
    RankStarPair PreviousRank;
    int PreviousPoints = 0;
    int PointChange = 0;  // negative if the player has lost points
    std::vector<LootData> Rewards;
};

// Returns the rewards for a match. Returns an empty list if the player gave up early, because players could otherwise
// collect rewards without fighting.
std::vector<LootData> GetRewards(DuelResult match, RankStarPair rank) {
    if (match.IsGivenUp) return {};
    const TournamentRewardEntity& rewards = Base::GetRankReward(rank);
    return match.Won ? rewards.RewardVictory : rewards.RewardDefeat;
}

// Saves the new points and the rewards in a single write.
ScoreChange ApplyResult(DuelResult match) {
    TournamentSave& tournament = Save::Tournament;
    ScoreChange change{.PreviousRank = tournament.GetRankAndStar(), .PreviousPoints = tournament.Point};
    change.PointChange = match.Won ? Tuning().Tournament_VictoryPoint : -Tuning().Tournament_DefeatPoint;
    if (match.Won) tournament.AddPoint(change.PointChange, PlayerStat().Power());
    else tournament.SubtractPoint(change.PointChange, PlayerStat().Power());
    const RankStarPair newRank = tournament.GetRankAndStar();
    ReportResult(match.Won, change.PreviousRank, newRank);
    change.Rewards = UITournament_RewardView::GrantRewards(GetRewards(match, newRank));
    return change;
}

// Shows the result of a ranked battle, for duels and for the arena. Only the first result counts. Grants points and
// rewards, then returns to the menu.
class UITournament_Finish : public UIBackableView {
public:
    Object *winTitle = nullptr, *loseTitle = nullptr;
    UITournament_RankView* rankView = nullptr;
    UITournament_NoRankView* noRankView = nullptr;
    UITournament_RewardView* rewardView = nullptr;
    Object* continueButton = nullptr;
    // Whether the panel opens automatically. Otherwise it waits until another panel opens it.
    bool OpensItself = true;
    FIELDS(winTitle, loseTitle, rankView, noRankView, rewardView, continueButton, OpensItself)
    ACTIONS(OnClickContinue)

    void OnClickContinue() {
        constexpr float loadingScreenDuration = 1;  // seconds
        if (Scenes::HasPreloadedScene()) return;
        Scenes::PreloadScene("Menu");
        GetPanel<UILoading>().Loading(loadingScreenDuration, [] { Scenes::ActivatePreloadedScene(); });
    }

    bool AndroidBackClick() override {
        if (continueButton->IsSelfActive()) OnClickContinue();
        return false;
    }

private:
    void OnWake() override {
        Listen(On::DuelDecided, &UITournament_Finish::ApplyResultOnce);
        Listen(On::TournamentVictory, &UITournament_Finish::OnTournamentVictory);
        Listen(On::TournamentDefeat, &UITournament_Finish::OnTournamentDefeat);
    }
    void OnTournamentVictory() { Run(Finish(true)); }
    void OnTournamentDefeat() { Run(Finish(false)); }

    void ApplyResultOnce(DuelResult match) {
        if (!appliedChange) appliedChange = ApplyResult(match);
    }

    Routine Finish(bool hasWon) {
        if (isFinishing) co_return;
        isFinishing = true;
        ApplyResultOnce({.Won = hasWon});
        if (OpensItself) Show();
        while (!IsActive()) co_await NextStep();
        continueButton->SetActive(false);
        ShowResult(hasWon);
        co_await ShowRank(hasWon);
        continueButton->SetActive(true);
    }

    void ShowResult(bool hasWon) {
        rewardView->ShowRewards(appliedChange->Rewards);
        Sound::Play(hasWon ? "Win game" : "Lose");
        winTitle->SetActive(hasWon);
        loseTitle->SetActive(!hasWon);
    }

    // Shows how the player's rank has changed, or the placement battles if the player has no rank yet.
    Routine ShowRank(bool hasWon) {
        const bool isRanked = !Save::Tournament.IsNoRank();
        noRankView->Owner().SetActive(!isRanked);
        rankView->Owner().SetActive(isRanked);
        if (isRanked) {
            rankView->SetActiveVictoryEffect(hasWon);
            co_await rankView->StartRankChangeAnimation(appliedChange->PointChange, appliedChange->PreviousRank,
                                                        appliedChange->PreviousPoints);
        } else {
            noRankView->SetView();
        }
    }

    std::optional<ScoreChange> appliedChange;
    bool isFinishing = false;
};
COMPONENT(UITournament_Finish, UIBackableView);
}  // namespace
