// Connects the rules of a campaign battle, which know no screens, with the panels. Each routine opens a panel and
// waits until the player has closed it or made a choice.
#include "ui/battle/MainGameScene.h"

#include "battle/fight/BattleRules.h"
#include "content/battle/Zone.h"
#include "engine/device/Language.h"
#include "engine/world/Scene.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "panels/dialogs/UILoading.h"
#include "save/run/Zone.h"
#include "ui/battle/choice/UIClearWave.h"
#include "ui/battle/end/UIRevive.h"
#include "ui/battle/hud/UIMainGame.h"
#include "ui/battle/wheel/UILuckySpinWheel.h"

COMPONENT(MainGameScene, BattleScene);

MainGameScene* MainGameScene::GetCurrent() { return dynamic_cast<MainGameScene*>(SceneRoot::GetCurrent()); }

std::string MainGameScene::GetZoneName(int zone) {
    if (Constant::IsEventZone(zone)) return Tr("Zone_Name/" + std::to_string(zone));
    return Tr("Zone") + " " + std::to_string(zone + 1);
}

void MainGameScene::OnWake() {
    BattleScene::OnWake();
    Listen(On::Surrender, &MainGameScene::OnSurrender);
    Listen(On::Replay, &MainGameScene::OnReplay);
}

bool MainGameScene::IsTopmostScreen() const {
    auto views = Owner().FindComponentsInChildren<UIView>();
    bool isAnyOpen = std::ranges::any_of(views, [](UIView* view) { return view->IsActive(); });
    return BattleScene::IsTopmostScreen() && !isAnyOpen && !GetPanel<UILoading>().content->IsSelfActive();
}

void MainGameScene::LoadMenu() { Scenes::Load("Menu"); }

void MainGameScene::GoToMenu(float loadingScreenDuration) {
    GetPanel<UILoading>().FillBar(loadingScreenDuration, LoadMenu);
}

void MainGameScene::OnSurrender() {
    constexpr float loadingScreenDuration = 1;  // seconds
    GoToMenu(loadingScreenDuration);
}

void MainGameScene::OnReplay() {
    constexpr float loadingScreenDuration = .15f;  // seconds
    const int firstMap = Base::Zone[Live::Zone.Zone].Level[0].Map;
    GetPanel<UILoading>().FillBar(loadingScreenDuration, [firstMap] { Scenes::Load(std::to_string(firstMap)); });
}

Routine MainGameScene::ShowFirstCards() {
    co_await GetPanel<UIClearWave>().OfferCards(UIClearWave::OfferReason::ZoneBegins);
}

Routine MainGameScene::ShowLevelUpCards() {
    co_await GetPanel<UIClearWave>().OfferCards(UIClearWave::OfferReason::LevelUp);
}

Routine MainGameScene::ShowRunProgress() { co_await GetPanel<UIMainGame>().ShowRunProgress(); }

Routine MainGameScene::PlayLuckyWheel(std::function<void(const std::vector<LootData>&)> grantPrizes) {
    constexpr double delay = 2.5;  // seconds; the player sees the end of the battle first
    co_await Seconds(delay);
    const ScopedHold pause = BattleRules::GetCurrent().PauseRoutinesAndHeroes();  // until the end of this function
    UILuckySpinWheel* wheel = &GetPanel<UILuckySpinWheel>();
    wheel->Show();
    co_await Until([wheel] { return wheel->HasStartedOrClosed(); });
    grantPrizes(wheel->GetPrizes());
    co_await Until([wheel] { return !wheel->IsActive(); });
}

Routine MainGameScene::OfferRevival() { co_await GetPanel<UIRevive>().OfferRevival(); }

bool MainGameScene::HasAcceptedRevival() const { return GetPanel<UIRevive>().HasAcceptedRevival(); }
