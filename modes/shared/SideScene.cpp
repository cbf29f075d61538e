#include "modes/shared/SideScene.h"

#include "engine/App.h"
#include "framework/Events.h"
#include "modes/shared/SideBattle.h"
#include "panels/dialogs/UIConfirm.h"
#include "ui/battle/UIPause.h"

COMPONENT(SideScene, SceneRoot)

SideScene* SideScene::S() { return dynamic_cast<SideScene*>(Current()); }

void SideScene::OnWake() {
    SceneRoot::OnWake();
    Listen(On::PauseGame, &SideScene::OnBackground);
    Listen(On::LostFocus, &SideScene::OnLostFocus);
    AndroidBackButton.Add(Owner(), [this] {
        OnBackKey();
        return false;
    });
}

void SideScene::Update() {
    SceneRoot::Update();
    if (Player* player = Player::S()) player->Steered = Direction(joystick->Direction());
}

bool SideScene::IsFree() const {
    return !SideBattle::S()->IsOver() && AndroidBackButton.Count() == 1 && !Panel<UIPickBatch>().IsPicking();
}

void SideScene::Pause() {
    if (IsFree()) Panel<UIPause>().Show();
}

void SideScene::CloseQuestions() {
    Panel<UIPickBatch>().Cancel();
    if (Panel<UIConfirm>().IsActive) Panel<UIConfirm>().Hide();
    if (Panel<UIPause>().IsActive) Panel<UIPause>().Hide();
}
