#include "ui/menu/MenuGameScene.h"

#include "content/battle/Zone.h"
#include "engine/Sound.h"
#include "framework/GameManager.h"
#include "save/DatasaveManager.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"

namespace {
Ref<MenuGameScene> current;
}

MenuGameScene* MenuGameScene::S() { return current; }

void MenuGameScene::OnWake() {
    SceneRoot::OnWake();
    current = this;
    GameManager::Mode = GameManager::RealMode = GameMode::Normal;
}

void MenuGameScene::OnStart() {
    Sound::PlayMusic("Menu");
    Run(Greet());
}

void MenuGameScene::OnDestroy() { DatasaveManager::Save(); }

Routine MenuGameScene::Greet() {
    co_await Seconds(.3);
    if (Save::User.HasCompleted(0) && Save::Zone.Level != 0) AskToContinue();
}

void MenuGameScene::AskToContinue() {
    Confirm->OnShow(
        ConfirmType::NoYes, "Title Confirm Continue Gameplay", "Des Confirm Continue Gameplay", true,
        [this] {
            Live::Zone.SetData(Save::Zone);
            EnterBattle();
        },
        [] {
            for (BaseDataSave* record :
                 std::initializer_list<BaseDataSave*>{&Save::Hero, &Save::Zone, &Save::Ability}) {
                record->Clear();
                record->Save();
            }
        });
}

void MenuGameScene::EnterBattle() {
    const LevelEntity& level = Base::Zone[Live::Zone.Zone].Level[Live::Zone.Level];
    Loading->LoadingSceneAsync(std::to_string(level.Map), true);
}

COMPONENT(MenuGameScene, SceneRoot)
