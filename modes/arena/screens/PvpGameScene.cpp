#include "modes/arena/PvpGameManager.h"
#include "modes/arena/screens/RewardIcons.h"
#include "modes/shared/SideScene.h"
#include "modes/shared/freeforall/UITimeUp.h"

namespace {
// The screens of the arena. The ranking with the rewards appears after the match, followed by the ranked result.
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

    // Does not open the pause panel in the background, because the panel does not stop this battle.
    bool ShouldPauseInBackground() const override { return false; }

    void OnShowTimeUp() {
        GetPanel<UITimeUp>().Show();
        ShowArenaReward(PvpGameManager::S()->GetReward(), *contentPay);
    }
};
COMPONENT(PvpGameScene, SideScene)
}  // namespace
