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

COMPONENT(MainGameScene, BattleScene)

MainGameScene* MainGameScene::S() { return dynamic_cast<MainGameScene*>(Current()); }

std::string MainGameScene::NameOfZone(int zone) {
    if (Constant::IsEventZone(zone)) return Tr("Zone_Name/" + std::to_string(zone));
    return Tr("Zone") + " " + std::to_string(zone + 1);
}

void MainGameScene::OnWake() {
    BattleScene::OnWake();
    Listen(On::Surrender, &MainGameScene::OnSurrender);
    Listen(On::Replay, &MainGameScene::OnReplay);
}

bool MainGameScene::IsFree() const {
    auto views = Owner().FindAllInChildren<UIView>();
    bool isAnyOpen = std::ranges::any_of(views, [](UIView* view) { return view->IsActive(); });
    return BattleScene::IsFree() && !isAnyOpen && !Panel<UILoading>().content->IsSelfActive();
}

void MainGameScene::ToMenu(float loading) {
    auto go = [] { Scenes::Load("Menu"); };
    if (loading > 0) Panel<UILoading>().Loading(loading, go);
    else go();
}

void MainGameScene::OnReplay() {
    Panel<UILoading>().Loading(.15f, [] { Scenes::Load(std::to_string(Base::Zone[Live::Zone.Zone].Level[0].Map)); });
}

Routine MainGameScene::ChooseFirstCards() { co_await Panel<UIClearWave>().Choose(UIClearWave::Reason::ZoneBegins); }

Routine MainGameScene::ChooseCards() { co_await Panel<UIClearWave>().Choose(UIClearWave::Reason::LevelUp); }

Routine MainGameScene::ShowLevel() { co_await Panel<UIMainGame>().Announce(); }

// He has time to enjoy the cleared field.
Routine MainGameScene::OfferSpin() {
    co_await Seconds(2.5);
    atWheel = BattleRules::S().Suspend();
    UILuckySpinWheel* wheel = &Panel<UILuckySpinWheel>();
    wheel->Show();
    co_await Until([wheel] { return !wheel->IsWaiting(); });
}

std::vector<LootData> MainGameScene::Prizes() const { return Panel<UILuckySpinWheel>().Prizes(); }

Routine MainGameScene::ShowPrizes() {
    UILuckySpinWheel* wheel = &Panel<UILuckySpinWheel>();
    co_await Until([wheel] { return !wheel->IsActive(); });
    atWheel.Release();
}

Routine MainGameScene::OfferRevival() { co_await Panel<UIRevive>().Offer(); }

bool MainGameScene::IsRevived() const { return Panel<UIRevive>().IsAccepted(); }
