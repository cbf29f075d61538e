#include "ui/events/hub/EventScreen.h"

#include "battle/campaign/PoolSplash.h"
#include "content/battle/Zone.h"
#include "engine/base/Format.h"
#include "engine/world/Scene.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/Tell.h"
#include "save/run/Zone.h"
#include "ui/menu/MenuGameScene.h"

COMPONENT(UIEventSelectLevel, UIBackableView)
COMPONENT(EventScreen, EventPanel)

void UIEventSelectLevel::Show() {
    if (IsActive) return;
    const EventRun& run = Owner().GetAbove<EventScreen>()->Spec().Run;
    txtEasyValue->Set(Format("X {0}", run.DropMul(Difficulty::Easy)));
    txtMediumValue->Set(Format("X {0}", run.DropMul(Difficulty::Medium)));
    txtHardValue->Set(Format("X {0}", run.DropMul(Difficulty::Hard)));
    UIBackableView::Show();
}

void UIEventSelectLevel::OnSelectLevel(Difficulty difficulty) {
    Hide();
    Owner().GetAbove<EventScreen>()->OnPlay(difficulty);
}

void EventScreen::OnWake() {
    for (auto* panel : Owner().AllBelow<UIBackableView>()) SceneRoot::Current()->AddBackableView(*panel);
}

void EventScreen::Show() {
    if (IsActive) return;
    EventPanel::Show();
    On::ShowUI.Post(Spec().Name);
}

void EventScreen::Hide() {
    for (auto* above : Owner().AllBelow<UIBackableView>())
        if (above != this && above->IsActive) above->Hide();
    EventPanel::Hide();
    On::HideUI.Post(Spec().Name);
}

void EventScreen::Play() {
    const EventRun& run = Spec().Run;
    if (run.NeedsWindow && !Spec().Window.IsOn()) return Tell("End_Event");
    if (!Spec().Ticket.Ask()) return;
    if (!run.Lobby.empty()) UISceneLoader::S().LoadUI(run.Lobby);
    else if (run.DropMul) Owner().GetBelow<UIEventSelectLevel>()->Show();
    else OnPlay(Difficulty::None);
}

void EventScreen::OnPlay(Difficulty difficulty) {
    const EventRun& run = Spec().Run;
    bool isOnMap = run.Scene.empty();
    if (Scenes::IsHeld() || !Spec().Ticket.Ask()) return;
    if (!MenuGameScene::S()->Enter(isOnMap ? std::to_string(Base::Zone[run.Zone].Level[0].Map) : run.Scene)) return;

    Spec().Ticket.Pay();
    run.Count();
    GameManager::Mode = run.Mode;
    Live::Zone.Clear();
    if (isOnMap) {
        GameManager::RealMode = run.Mode;
        Live::Zone.SetDifficulty(difficulty);
        PoolSplash::Spawn(Base::Zone[run.Zone].Level[0]);
    }
    Live::Zone.SetZone(run.Zone);
}

void EventScreen::GotoSeason() { UISceneLoader::S().LoadUI(season); }
