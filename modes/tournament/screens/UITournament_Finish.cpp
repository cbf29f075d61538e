// The last screen of a ranked battle. Here, the player receives the points and rewards, and sees the new rank.
//
// Up to two events contain the result of a battle:
// - On::DuelDecided, at the end of a duel. The player's points change at once, because the player may close the game
//   after a defeat.
// - On::TournamentVictory or On::TournamentDefeat, when the result can be shown. After an arena match, the points
// change
//   only now.
#include "engine/sound/Sound.h"
#include "engine/world/Scene.h"
#include "framework/Events.h"
#include "modes/tournament/season/ScoreChange.h"
#include "modes/tournament/views/UITournament_NoRankView.h"
#include "modes/tournament/views/UITournament_RankView.h"
#include "modes/tournament/views/UITournament_RewardView.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UILoading.h"
#include "save/events/Tournament.h"

namespace {
class UITournament_Finish : public UIBackableView {
public:
    Object *winTitle = nullptr, *loseTitle = nullptr;
    UITournament_RankView* rankView = nullptr;
    UITournament_NoRankView* noRankView = nullptr;
    UITournament_RewardView* rewardView = nullptr;
    Object* continueButton = nullptr;
    // Whether this panel opens automatically. If false, this panel waits until another panel opens it.
    bool OpensItself = true;
    FIELDS(winTitle, loseTitle, rankView, noRankView, rewardView, continueButton, OpensItself)
    ACTIONS(OnClickContinue)

    void OnClickContinue() {
        if (Scenes::HasPreloadedScene()) return;
        Scenes::PreloadScene("Menu");
        GetPanel<UILoading>().FillBar(/*seconds=*/1, [] { Scenes::ActivatePreloadedScene(); });
    }

    // Returns false, because the panel stays open until the menu has loaded.
    bool AndroidBackClick() override {
        if (continueButton->IsSelfActive()) OnClickContinue();
        return false;
    }

private:
    void OnWake() override {
        Listen(On::DuelDecided, &UITournament_Finish::ApplyResult);
        Listen(On::TournamentVictory, &UITournament_Finish::OnTournamentVictory);
        Listen(On::TournamentDefeat, &UITournament_Finish::OnTournamentDefeat);
    }
    void OnTournamentVictory() { ShowResultOnce(true); }
    void OnTournamentDefeat() { ShowResultOnce(false); }

    // Grants the points and rewards. Has no effect if an earlier event has already done so.
    void ApplyResult(DuelResult result) {
        if (!scoreChange) scoreChange = ScoreChange::Apply(result);
    }

    void ShowResultOnce(bool hasWon) {
        if (!showingResult) Run(showingResult, ShowResult(hasWon));
    }

    Routine ShowResult(bool hasWon) {
        ApplyResult({.Won = hasWon});
        if (OpensItself) Show();
        else co_await WaitUntilOtherPanelOpensThis();
        continueButton->SetActive(false);
        ShowTitleAndRewards(hasWon);
        co_await ShowRank(hasWon);
        continueButton->SetActive(true);
    }

    Routine WaitUntilOtherPanelOpensThis() {
        co_await Until([this] { return IsActive(); });
    }

    void ShowTitleAndRewards(bool hasWon) {
        rewardView->ShowRewards(scoreChange->Rewards);
        Sound::Play(hasWon ? "Win game" : "Lose");
        winTitle->SetActive(hasWon);
        loseTitle->SetActive(!hasWon);
    }

    // Shows how the player's rank has changed, or the placement battles if the player has no rank yet.
    Routine ShowRank(bool hasWon) {
        const bool isRanked = Save::Tournament.HasRank();
        noRankView->Owner().SetActive(!isRanked);
        rankView->Owner().SetActive(isRanked);
        if (isRanked) {
            rankView->SetActiveVictoryEffect(hasWon);
            co_await rankView->StartRankChangeAnimation(scoreChange->PointChange, scoreChange->PreviousRank,
                                                        scoreChange->PreviousPoints);
        } else {
            noRankView->SetView();
        }
    }

    std::optional<ScoreChange> scoreChange;  // empty until the result is applied
    RoutineHandle showingResult;
};
COMPONENT(UITournament_Finish, UIBackableView);
}  // namespace
