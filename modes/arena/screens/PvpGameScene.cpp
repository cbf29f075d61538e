#include "modes/arena/PvpGameManager.h"
#include "modes/arena/screens/RewardIcons.h"
#include "modes/shared/SideScene.h"
#include "modes/shared/freeforall/UITimeUp.h"

namespace {
// The screens of the arena. After the match come the ranking with the pay, then the ranked result.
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

    // The battle goes on behind the pause panel, which would only be in the way of whoever comes back.
    bool ShouldPauseInBackground() const override { return false; }

    void OnShowTimeUp() {
        GetPanel<UITimeUp>().Show();
        ShowArenaReward(PvpGameManager::S()->GetReward(), *contentPay);
    }
};
COMPONENT(PvpGameScene, SideScene)
}  // namespace
