#include "ui/menu/MenuGameScene.h"

#include "battle/campaign/PoolSplash.h"
#include "content/battle/Zone.h"
#include "engine/sound/Sound.h"
#include "engine/world/Scene.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/dialogs/UILoading.h"
#include "save/run/Zone.h"

namespace {
Ref<MenuGameScene> current;
}

MenuGameScene* MenuGameScene::S() { return current; }

void MenuGameScene::OnWake() {
    SceneRoot::OnWake();
    current = this;
}

void MenuGameScene::OnStart() { Sound::PlayMusic("Menu"); }

bool MenuGameScene::IsFree() const {
    return AndroidBackButton.Count() == 1 && !AndroidBackButton.IsOff() && !Scenes::HasPreloaded();
}

void MenuGameScene::AskToContinue() {
    Panel<UIConfirm>().OnShow(
        ConfirmType::NoYes, "Title Confirm Continue Gameplay", "Des Confirm Continue Gameplay", true,
        [this] {
            Live::Zone.SetData(Save::Zone);
            EnterBattle();
        },
        [] {
            bool isWon = Utils::CompleteZoneIfBossIsDead();
            Utils::EndRun();
            if (isWon) Scenes::Load("Menu");  // the next zone is open
        });
    Panel<UIConfirm>().buttonNo->Free = false;  // it costs the run
}

void MenuGameScene::EnterBattle() {
    const LevelEntity& level = Base::Zone[Live::Zone.Zone].Level[Live::Zone.Level];
    if (Enter(std::to_string(level.Map))) PoolSplash::Spawn(level);
}

bool MenuGameScene::Enter(const std::string& scene, float seconds) {
    if (Scenes::HasPreloaded()) return false;
    AndroidBackButton.IsDisable = true;
    auto& loading = Panel<UILoading>();
    bool isThere = Scenes::Preload(scene);
    if (isThere) loading.Loading(seconds, [] { Scenes::ActivatePreloaded(); });
    else loading.CannotGoOn("This place cannot be found.", [] { Scenes::Load("Menu"); });
    return isThere;
}

COMPONENT(MenuGameScene, SceneRoot)
