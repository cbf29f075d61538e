#include "ui/battle/BattleScene.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/App.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "framework/Events.h"
#include "ui/battle/UIPause.h"

COMPONENT(BattleScene, SceneRoot)

BattleScene* BattleScene::S() { return dynamic_cast<BattleScene*>(Current()); }

void BattleScene::OnWake() {
    SceneRoot::OnWake();
    Listen(On::PauseGame, &BattleScene::OnBackground);
    Listen(On::LostFocus, &BattleScene::OnLookAway);
    AndroidBackButton.Add(Owner(), [this] {
        OnBackKey();
        return false;
    });
}

void BattleScene::OnEnable() { TellCamera(); }
void BattleScene::TellCamera() { Camera::S()->CoveredMargins = {view->Left, view->Top, view->Right, view->Bottom}; }

void BattleScene::Update() {
    SceneRoot::Update();
    TellCamera();  // the window may have another shape now

    bool isAsked = AndroidBackButton.Count() > 1;  // a thumb that stays down means none of what is open
    if (Player* player = Player::S()) player->Steered = isAsked ? Direction() : Direction(joystick->Direction());
    bool isAway = WaitsForPlayer() && !App::HasFocus();
    if (!isAway) standstill.Release();
    else if (!standstill) standstill = Time::PauseForInterruption();
}

// After all that may have rooted or freed him in this step.
void BattleScene::LateUpdate() {
    const Player* player = Player::S();
    joystick->Owner().SetActive(player && !player->Rooted && !player->IsDead());
}

void BattleScene::OnLookAway() {
    if (WaitsForPlayer()) Pause();
}

void BattleScene::Pause() {
    if (IsFree() && BattleRules::S().CanPause) BeginPause();
}

void BattleScene::BeginPause() { Panel<UIPause>().Show(); }
