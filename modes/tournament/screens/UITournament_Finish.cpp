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
void ReportResult(bool won, RankStarPair before, RankStarPair after) {
    if (won) FirebaseManager::OnVictoryTournament();
    else FirebaseManager::OnLoseTournament();
    bool hasRisen = std::pair(after.Rank, after.Star) > std::pair(before.Rank, before.Star);
    if (hasRisen) FirebaseManager::OnRankUpTournament(after.Rank + after.Star);
}

// The points that the player has won or lost in a match, and the rewards.
struct ScoreChange {
    RankStarPair Before;
    int PointsBefore = 0, Points = 0;
    std::vector<LootData> Rewards;
};

// Returns the rewards for a match. Returns an empty list if the player gave up early, because players could otherwise
// collect rewards without fighting.
std::vector<LootData> GetRewards(DuelResult match, RankStarPair standing) {
    if (match.IsGivenUp) return {};
    const TournamentRewardEntity& rewards = Base::GetRankReward(standing);
    return match.Won ? rewards.RewardVictory : rewards.RewardDefeat;
}

// Saves the new points and the rewards in a single write.
ScoreChange ApplyResult(DuelResult match) {
    bool won = match.Won;
    TournamentSave& record = Save::Tournament;
    ScoreChange change{.Before = record.GetRankAndStar(), .PointsBefore = record.Point};
    change.Points = won ? Tuning().Tournament_VictoryPoint : -Tuning().Tournament_DefeatPoint;
    if (won) record.AddPoint(change.Points, PlayerStat().Power());
    else record.SubtractPoint(change.Points, PlayerStat().Power());
    ReportResult(won, change.Before, record.GetRankAndStar());
    change.Rewards = UITournament_RewardView::GrantRewards(GetRewards(match, record.GetRankAndStar()));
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
        constexpr float loadingSeconds = 1;
        if (Scenes::HasPreloadedScene()) return;
        Scenes::PreloadScene("Menu");
        GetPanel<UILoading>().Loading(loadingSeconds, [] { Scenes::ActivatePreloadedScene(); });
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

    Routine Finish(bool won) {
        if (isFinishing) co_return;
        isFinishing = true;
        ApplyResultOnce({.Won = won});
        const TournamentSave& record = Save::Tournament;
        if (OpensItself) Show();

        while (!IsActive()) co_await NextStep();
        rewardView->ShowRewards(appliedChange->Rewards);
        Sound::Play(won ? "Win game" : "Lose");
        winTitle->SetActive(won);
        loseTitle->SetActive(!won);
        noRankView->Owner().SetActive(record.IsNoRank());
        rankView->Owner().SetActive(!record.IsNoRank());
        continueButton->SetActive(false);
        if (record.IsNoRank()) {
            noRankView->SetView();
        } else {
            rankView->SetActiveVictoryEffect(won);
            co_await rankView->StartRankChangeAnimation(appliedChange->Points, appliedChange->Before,
                                                        appliedChange->PointsBefore);
        }
        continueButton->SetActive(true);
    }

    std::optional<ScoreChange> appliedChange;
    bool isFinishing = false;
};
COMPONENT(UITournament_Finish, UIBackableView)
}  // namespace
