// The last screen of a ranked battle. It grants the points and rewards of the battle, and shows them later:
//
//                           | grants everything         | opens
//     after a duel          | when the duel is decided  | when the duel has shown its result
//     after an arena match  | when the match ends       | when the player has seen the ranking
//
// A duel posts On::DuelDecided when it is decided, so that players cannot escape a defeat by closing the game. Both
// kinds of battles post On::TournamentVictory or On::TournamentDefeat at their end.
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
    bool OpensItself = true;  // false in the arena, where a button of the ranking opens this screen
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
        Listen(On::DuelDecided, &UITournament_Finish::GrantPointsAndRewardsOnce);
        Listen(On::TournamentVictory, &UITournament_Finish::OnTournamentVictory);
        Listen(On::TournamentDefeat, &UITournament_Finish::OnTournamentDefeat);
    }
    void OnTournamentVictory() { OnBattleEnded(/*hasWon=*/true); }
    void OnTournamentDefeat() { OnBattleEnded(/*hasWon=*/false); }

    void GrantPointsAndRewardsOnce(DuelResult result) {
        if (!scoreChange) scoreChange = ScoreChange::Apply(result);
    }

    void OnBattleEnded(bool hasWon) {
        if (hasBattleEnded) return;
        hasBattleEnded = true;
        GrantPointsAndRewardsOnce({.Won = hasWon});
        if (OpensItself) Show();
        Run(ShowResultWhenOpen(hasWon));
    }

    Routine ShowResultWhenOpen(bool hasWon) {
        co_await Until([this] { return IsActive(); });
        continueButton->SetActive(false);
        ShowTitleAndRewards(hasWon);
        co_await ShowRank(hasWon);
        continueButton->SetActive(true);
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

    std::optional<ScoreChange> scoreChange;  // what the player has received; empty before that
    bool hasBattleEnded = false;
};
COMPONENT(UITournament_Finish, UIBackableView);
}  // namespace
