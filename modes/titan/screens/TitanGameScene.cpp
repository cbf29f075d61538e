#include "modes/shared/SideScene.h"
#include "modes/shared/freeforall/UIPlaceReward.h"
#include "modes/shared/freeforall/UITimeUp.h"
#include "modes/titan/TitanGameManager.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"

namespace {
// Controls the screens of the titan battle. There is no pause panel. Instead, the back key asks whether the player
// wants to give up.
class TitanGameScene : public SideScene {
public:
    ACTIONS(PauseOnClicked)

    void PauseOnClicked() {
        UIConfirm& confirmDialog = GetPanel<UIConfirm>();
        if (TitanGameManager::GetCurrent()->IsOver() || confirmDialog.IsActive()) return;
        auto surrender = [] { TitanGameManager::GetCurrent()->Surrender(); };
        confirmDialog.Ask(RedYesButton, "Title Confirm Home", "Titan/Des Confirm Home", surrender);
    }

private:
    void OnWake() override {
        SideScene::OnWake();
        Listen(On::TitanTimeOut, &TitanGameScene::ShowRanking);
        Listen(On::TitanShowEndGameHUD, &TitanGameScene::ShowEnd);
        GetPanel<UITimeUp>().OnContinue.Connect(*this, &TitanGameScene::OnRankingSeen);
    }

    void OnBackButton() override { PauseOnClicked(); }
    bool ShouldPauseInBackground() const override { return false; }

    void ShowRanking() { GetPanel<UITimeUp>().Show(); }
    void OnRankingSeen() { On::TitanShowEndGameHUD.Post(); }

    void ShowEnd() {
        const int playerRank = TitanGameManager::GetCurrent()->GetPlayerFinalRank();
        const std::vector<LootData>& rewards = Base::TitanEndGameReward[size_t(playerRank)].Reward;
        GetPanel<UIPlaceReward>().ShowRankReward(playerRank, rewards, Tuning().Titan_XAdsValues);
    }
};
COMPONENT(TitanGameScene, SideScene);
}  // namespace
