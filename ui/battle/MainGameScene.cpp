#include "ui/battle/MainGameScene.h"

#include "battle/fighters/Player.h"
#include "content/battle/Zone.h"
#include "engine/App.h"
#include "engine/device/Language.h"
#include "engine/world/Scene.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/run/Zone.h"

namespace {
Ref<MainGameScene> current;
}

MainGameScene* MainGameScene::S() { return current; }

std::string MainGameScene::NameOfZone(int zone) {
    if (Constant::IsEventZone(zone)) return Tr("Zone_Name/" + std::to_string(zone));
    return Tr("Zone") + " " + std::to_string(zone + 1);
}

void MainGameScene::OnWake() {
    SceneRoot::OnWake();
    current = this;
    Listen(On::PauseGame, &MainGameScene::PauseGame);
    Listen(On::LostFocus, &MainGameScene::PauseGame);
    Listen(On::Surrender, &MainGameScene::OnSurrender);
    Listen(On::Replay, &MainGameScene::OnReplay);
    AndroidBackButton.Add(Owner(), [this] {
        PauseGame();
        return false;
    });
}

void MainGameScene::Update() {
    SceneRoot::Update();
    if (Player* player = Player::S()) player->Steered = Direction(joystick->Direction());
}

// Whatever else has come up waits by itself.
void MainGameScene::PauseGame() {
    auto views = Owner().AllBelow<UIView>();
    bool isAnyOpen = std::ranges::any_of(views, [](UIView* view) { return view->IsActive(); });
    if (AndroidBackButton.Count() == 1 && !isAnyOpen && !Loading->content->IsOn()) Pause->Show();
}

void MainGameScene::Leave(GameStatus how) {
    GameManager::Status = how;
    auto toMenu = [] { Scenes::Load("Menu"); };
    if (how == GameStatus::Win) toMenu();
    else Loading->Loading(1, toMenu);
}

void MainGameScene::OnReplay() {
    Loading->Loading(.15f, [] { Scenes::Load(std::to_string(Base::Zone[Live::Zone.Zone].Level[0].Map)); });
}

COMPONENT(MainGameScene, SceneRoot)
