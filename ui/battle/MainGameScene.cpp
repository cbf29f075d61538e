#include "ui/battle/MainGameScene.h"

#include "battle/Player.h"

namespace {
Ref<MainGameScene> current;
}

MainGameScene* MainGameScene::S() { return current; }

void MainGameScene::OnWake() {
    SceneRoot::OnWake();
    current = this;
    Listen(On::PauseGame, &MainGameScene::PauseGame);
    AndroidBackButton.Add(Owner(), [this] { return PauseGame(), false; });
}

void MainGameScene::Update() {
    SceneRoot::Update();
    if (Player* player = Player::S()) player->Steered = Direction(joystick->Direction());
}

// Whatever else has come up waits by itself.
void MainGameScene::PauseGame() {
    if (AndroidBackButton.Count() == 1) Pause->Show();
}

COMPONENT(MainGameScene, SceneRoot)
