#include "ui/battle/BattleScene.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "framework/Events.h"
#include "ui/battle/UIPause.h"

COMPONENT(BattleScene, SceneRoot);

BattleScene* BattleScene::GetCurrent() { return dynamic_cast<BattleScene*>(SceneRoot::GetCurrent()); }

void BattleScene::OnWake() {
    SceneRoot::OnWake();
    Listen(On::PauseGame, &BattleScene::OnAppEnteredBackground);
    Listen(On::LostFocus, &BattleScene::OnWindowFocusLost);
    AndroidBackButton.Add(Owner(), [this] {
        OnBackButton();
        return false;
    });
}

void BattleScene::OnEnable() { UpdateCameraMargins(); }
void BattleScene::UpdateCameraMargins() {
    Camera::GetCurrent()->CoveredMargins = {view->Left, view->Top, view->Right, view->Bottom};
}

void BattleScene::Update() {
    SceneRoot::Update();
    UpdateCameraMargins();  // the window may have been resized
    PauseWhileWindowUnfocused();
}

Direction BattleScene::GetSteerDirection() const {
    const bool isPanelOpen = AndroidBackButton.GetHandlerCount() > 1;
    return isPanelOpen ? Direction() : Direction(joystick->Direction());
}

void BattleScene::PauseWhileWindowUnfocused() {
    bool shouldPause = ShouldPauseInBackground() && !App::HasFocus();
    if (!shouldPause) backgroundPause.Release();
    else if (!backgroundPause) backgroundPause = Time::PauseWhilePlayerUnavailable();
}

// Hides the joystick while the hero cannot walk. Runs in LateUpdate(), after all code that can root or free the hero.
void BattleScene::LateUpdate() {
    const Player* player = GetPlayer();
    joystick->Owner().SetActive(player && !player->Rooted && !player->IsDead());
}

void BattleScene::OnWindowFocusLost() {
    if (ShouldPauseInBackground()) Pause();
}

void BattleScene::Pause() {
    if (IsTopmostScreen() && BattleRules::GetCurrent().CanPause) OpenPausePanel();
}

void BattleScene::OpenPausePanel() { GetPanel<UIPause>().Show(); }
