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
    UpdateCameraMargins();  // the window may have another shape now

    bool isAsked = AndroidBackButton.GetCount() > 1;  // a thumb that stays down means none of what is open
    if (Player* player = Player::S()) player->SteerDirection = isAsked ? Direction() : Direction(joystick->Direction());
    bool isAway = ShouldPauseInBackground() && !App::HasFocus();
    if (!isAway) backgroundPause.Release();
    else if (!backgroundPause) backgroundPause = Time::PauseForInterruption();
}

// After all that may have rooted or freed him in this step.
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
