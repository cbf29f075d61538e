#include "ui/battle/BattleScene.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "framework/Events.h"
#include "ui/battle/UIPause.h"

COMPONENT(BattleScene, SceneRoot)

BattleScene* BattleScene::S() { return dynamic_cast<BattleScene*>(GetCurrent()); }

void BattleScene::OnWake() {
    SceneRoot::OnWake();
    Listen(On::PauseGame, &BattleScene::OnBackground);
    Listen(On::LostFocus, &BattleScene::OnWindowInactive);
    AndroidBackButton.Add(Owner(), [this] {
        OnBackButton();
        return false;
    });
}

void BattleScene::OnEnable() { UpdateCameraMargins(); }
void BattleScene::UpdateCameraMargins() {
    Camera::S()->CoveredMargins = {view->Left, view->Top, view->Right, view->Bottom};
}

void BattleScene::Update() {
    SceneRoot::Update();
    UpdateCameraMargins();  // the window may have been resized

    // Ignores the joystick while a panel is open, because the player's thumb may still be on it.
    bool isPanelOpen = AndroidBackButton.GetCount() > 1;
    if (Player* player = Player::S())
        player->SteerDirection = isPanelOpen ? Direction() : Direction(joystick->Direction());
    bool isPausedByWindow = ShouldPauseInBackground() && !App::HasFocus();
    if (!isPausedByWindow) backgroundPause.Release();
    else if (!backgroundPause) backgroundPause = Time::PauseForInterruption();
}

// Hides the joystick while the hero cannot walk. Runs in LateUpdate(), after all code that can root or free the hero.
void BattleScene::LateUpdate() {
    const Player* player = Player::S();
    joystick->Owner().SetActive(player && !player->Rooted && !player->IsDead());
}

void BattleScene::OnWindowInactive() {
    if (ShouldPauseInBackground()) Pause();
}

void BattleScene::Pause() {
    if (IsUnobstructed() && BattleRules::S().CanPause) OpenPausePanel();
}

void BattleScene::OpenPausePanel() { GetPanel<UIPause>().Show(); }
