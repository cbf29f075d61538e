#include "ui/battle/MainGameScene.h"

#include "battle/Player.h"

void MainGameScene::OnWake() {
    SceneRoot::OnWake();
    Listen(On::InitGame, &MainGameScene::OnInitGame);
}

void MainGameScene::Update() {
    SceneRoot::Update();
    if (Player* player = Player::S()) player->Steered = Direction(joystick->Direction());
}

COMPONENT(MainGameScene, SceneRoot)
