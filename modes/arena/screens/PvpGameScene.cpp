#include "modes/arena/PvpGameManager.h"
#include "modes/arena/screens/PayIcons.h"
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
        Panel<UITimeUp>().Continued.Connect(*Finish, &UIBackableView::Show);
    }

    // The battle goes on behind the pause panel, which would only be in the way of whoever comes back.
    bool WaitsForPlayer() const override { return false; }

    void OnShowTimeUp() {
        Panel<UITimeUp>().Show();
        ShowPay(PvpGameManager::S()->Pay(), *contentPay);
    }
};
COMPONENT(PvpGameScene, SideScene)
}  // namespace
