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
// Shows the result of a ranked battle, which is a duel or an arena match. Grants points and rewards, then returns to
// the menu. If several results of the same battle are posted, only the first one has an effect.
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
        GetPanel<UILoading>().Loading(/*seconds=*/1, [] { Scenes::ActivatePreloadedScene(); });
    }

    // Returns false, because the panel stays open until the menu has loaded.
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
    void OnTournamentVictory() { FinishOnce(true); }
    void OnTournamentDefeat() { FinishOnce(false); }

    // Called twice for each duel: when the match is decided, and after the player has seen the decision.
    void ApplyResultOnce(DuelResult result) {
        if (!appliedChange) appliedChange = ScoreChange::Apply(result);
    }

    void FinishOnce(bool hasWon) {
        if (!finishing) Run(finishing, ApplyAndShowResult(hasWon));
    }

    // Applies and shows the result. An exception in ApplyResultOnce() ends only this routine. It does not reach the
    // function that posted the result, so that function can still finish the battle.
    Routine ApplyAndShowResult(bool hasWon) {
        ApplyResultOnce({.Won = hasWon});
        if (OpensItself) Show();
        else co_await WaitUntilOtherPanelOpensThis();
        continueButton->SetActive(false);
        ShowResult(hasWon);
        co_await ShowRank(hasWon);
        continueButton->SetActive(true);
    }

    Routine WaitUntilOtherPanelOpensThis() {
        co_await Until([this] { return IsActive(); });
    }

    void ShowResult(bool hasWon) {
        rewardView->ShowRewards(appliedChange->Rewards);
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
            co_await rankView->StartRankChangeAnimation(appliedChange->PointChange, appliedChange->PreviousRank,
                                                        appliedChange->PreviousPoints);
        } else {
            noRankView->SetView();
        }
    }

    std::optional<ScoreChange> appliedChange;
    RoutineHandle finishing;
};
COMPONENT(UITournament_Finish, UIBackableView);
}  // namespace
