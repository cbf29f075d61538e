#include "ui/events/hub/EventScreen.h"

#include "battle/campaign/PoolSplash.h"
#include "content/battle/Zone.h"
#include "engine/world/Scene.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/Tell.h"
#include "save/run/Zone.h"
#include "ui/events/hub/UIEventSelectLevel.h"
#include "ui/menu/MenuGameScene.h"

COMPONENT(EventScreen, EventPanel)

void EventScreen::Show() {
    if (IsActive()) return;
    EventPanel::Show();
    On::ShowUI.Post(Spec().Name);
}

void EventScreen::Hide() {
    for (auto* above : Owner().FindAllInChildren<UIBackableView>())
        if (above != this && above->IsActive()) above->Hide();
    EventPanel::Hide();
    On::HideUI.Post(Spec().Name);
}

bool EventScreen::IsStillOn() const {
    bool isOn = Spec().Window.IsOn();
    if (!isOn) Tell("End_Event");
    return isOn;
}

void EventScreen::Play() {
    const EventRun& run = Spec().Run;
    if (!IsStillOn() || !Spec().Ticket.Ask()) return;
    if (!run.Lobby.empty()) UISceneLoader::S().LoadUI(run.Lobby);
    else if (run.DropMul) Owner().FindInChildren<UIEventSelectLevel>()->Show();
    else OnPlay(Difficulty::None);
}

void EventScreen::OnPlay(Difficulty difficulty) {
    const EventRun& run = Spec().Run;
    bool isOnMap = run.Scene.empty();
    if (Scenes::HasPreloaded() || !IsStillOn() || !Spec().Ticket.Ask()) return;
    if (!MenuGameScene::S()->Enter(isOnMap ? std::to_string(Base::Zone[run.Zone].Level[0].Map) : run.Scene)) return;

    Spec().Ticket.Pay();
    run.Count();
    Live::Zone.Clear();
    if (isOnMap) {
        Live::Zone.SetDifficulty(difficulty);
        PoolSplash::Spawn(Base::Zone[run.Zone].Level[0]);
    }
    Live::Zone.SetZone(run.Zone);
}

void EventScreen::GotoSeason() { UISceneLoader::S().LoadUI(season); }
