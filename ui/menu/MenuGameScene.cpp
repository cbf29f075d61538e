#include "ui/menu/MenuGameScene.h"

#include "content/battle/Zone.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "engine/world/Scene.h"
#include "save/Loot.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "services/ads/AdsManager.h"

namespace {
Ref<MenuGameScene> current;
}

MenuGameScene* MenuGameScene::S() { return current; }

void MenuGameScene::Give(const std::vector<LootData>& rewards, const std::string& source) {
    if (current) current->Reward->ShowReward(rewards, true, source);
    else Utils::Loot(rewards, source);
}

void MenuGameScene::Tell(const std::string& term) {
    if (current) current->Toast->Show(Tr(term));
}

void MenuGameScene::WatchFor(std::function<void()> earned, const std::string& placement) {
    AdsManager::ShowRewardedAd([earned](bool isEarned) { isEarned ? earned() : Tell("Ads unavailable"); }, placement);
}

void MenuGameScene::OnWake() {
    SceneRoot::OnWake();
    current = this;
}

void MenuGameScene::OnStart() { Sound::PlayMusic("Menu"); }

void MenuGameScene::AskToContinue() {
    if (!Save::User.HasCompleted(0) || Save::Zone.Level == 0) return;
    Confirm->OnShow(
        ConfirmType::NoYes, "Title Confirm Continue Gameplay", "Des Confirm Continue Gameplay", true,
        [this] {
            Live::Zone.SetData(Save::Zone);
            EnterBattle();
        },
        Utils::EndRun);
}

void MenuGameScene::EnterBattle() {
    AndroidBackButton.IsDisable = true;
    const LevelEntity& level = Base::Zone[Live::Zone.Zone].Level[Live::Zone.Level];
    if (Scenes::Preload(std::to_string(level.Map))) Loading->Loading(3, [] { Scenes::Activate(); });
    else Loading->CannotGoOn("This place cannot be found.", [] { Scenes::Load("Menu"); });
}

COMPONENT(MenuGameScene, SceneRoot)
