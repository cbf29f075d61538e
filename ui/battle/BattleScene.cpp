#include "ui/battle/BattleScene.h"

#include "battle/fighters/Player.h"
#include "framework/Events.h"
#include "ui/battle/UIPause.h"

COMPONENT(BattleScene, SceneRoot)

BattleScene* BattleScene::S() { return dynamic_cast<BattleScene*>(Current()); }

void BattleScene::OnWake() {
    SceneRoot::OnWake();
    Listen(On::PauseGame, &BattleScene::OnBackground);
    Listen(On::LostFocus, &BattleScene::OnLostFocus);
    Listen(On::GotFocus, &BattleScene::OnGotFocus);
    PauseIfAway();
    AndroidBackButton.Add(Owner(), [this] {
        OnBackKey();
        return false;
    });
}

void BattleScene::Update() {
    SceneRoot::Update();
    bool isAsked = AndroidBackButton.Count() > 1;  // a thumb that stays down means none of what is open
    if (Player* player = Player::S()) player->Steered = isAsked ? Direction() : Direction(joystick->Direction());
    if (!isPauseDue || !IsFree()) return;
    isPauseDue = false;
    Pause();
}

void BattleScene::OnLostFocus() {
    if (!WaitsForPlayer()) return;
    isPauseDue = !IsFree();
    Pause();
}

void BattleScene::Pause() {
    if (IsFree()) Panel<UIPause>().Show();
}
