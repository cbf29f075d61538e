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

bool MenuGameScene::IsTopmostScreen() const {
    return AndroidBackButton.GetHandlerCount() == 1 && !AndroidBackButton.IsDisabled() && !Scenes::HasPreloadedScene();
}

void MenuGameScene::OfferToContinueRun() {
    GetPanel<UIConfirm>().OnShow(
        ConfirmType::NoYes, "Title Confirm Continue Gameplay", "Des Confirm Continue Gameplay", true,
        [this] {
            Live::Zone.SetData(Save::Zone);
            ContinueRun();
        },
        [] {
            bool isWon = Utils::CompleteZoneIfBossIsDead();
            Utils::EndCampaignRun();
            if (isWon) Scenes::Load("Menu");  // reloads the menu with the next zone
        });
    GetPanel<UIConfirm>().buttonNo->Free = false;  // declining abandons the run
}

void MenuGameScene::ContinueRun() {
    const LevelEntity& level = Base::Zone[Live::Zone.Zone].Level[Live::Zone.Level];
    if (OpenScene(std::to_string(level.Map))) PoolSplash::Spawn(level);
}

bool MenuGameScene::OpenScene(const std::string& sceneName, float loadingScreenDuration) {
    if (Scenes::HasPreloadedScene()) return false;
    AndroidBackButton.IsDisable = true;
    auto& loading = GetPanel<UILoading>();
    bool exists = Scenes::PreloadScene(sceneName);
    if (exists) loading.Loading(loadingScreenDuration, [] { Scenes::ActivatePreloadedScene(); });
    else loading.ShowError("This place cannot be found.", [] { Scenes::Load("Menu"); });
    return exists;
}

COMPONENT(MenuGameScene, SceneRoot)
