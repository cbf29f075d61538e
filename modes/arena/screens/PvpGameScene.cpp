#include "modes/arena/PvpGameManager.h"
#include "modes/arena/screens/RewardIcons.h"
#include "modes/shared/SideScene.h"
#include "modes/shared/freeforall/UITimeUp.h"

namespace {
// Controls the screens of the arena. After the match, shows the ranking and then the result.
class PvpGameScene : public SideScene {
public:
    Object* contentPay = nullptr;
    UIBackableView* Finish = nullptr;
    FIELDS_AFTER(SideScene, contentPay, Finish)

private:
    void OnWake() override {
        SideScene::OnWake();
        Listen(On::ShowTimeUp, &PvpGameScene::OnShowTimeUp);
        GetPanel<UITimeUp>().OnContinue.Connect(*Finish, &UIBackableView::Show);
    }

    // The pause panel does not stop an arena match, so it stays closed when the game moves to the background.
    bool ShouldPauseInBackground() const override { return false; }

    void OnShowTimeUp() {
        GetPanel<UITimeUp>().Show();
        CreateArenaRewardIcons(PvpGameManager::GetCurrent()->GetReward(), *contentPay);
    }
};
COMPONENT(PvpGameScene, SideScene);
}  // namespace
