#include "ui/events/hub/EventScreen.h"

#include "battle/campaign/PoolSplash.h"
#include "content/battle/Zone.h"
#include "engine/world/Scene.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "save/run/Zone.h"
#include "ui/events/hub/UIEventSelectLevel.h"
#include "ui/menu/MenuGameScene.h"

COMPONENT(EventScreen, EventPanel);

namespace {
const LevelEntity& GetFirstLevel(const EventRun& run) { return Base::Zone[run.Zone].Level[0]; }
}  // namespace

void EventScreen::Show() {
    if (IsActive()) return;
    EventPanel::Show();
    On::ShowUI.Post(GetSpec().Name);
}

void EventScreen::Hide() {
    for (auto* panel : Owner().FindComponentsInChildren<UIBackableView>())
        if (panel != this && panel->IsActive()) panel->Hide();
    EventPanel::Hide();
    On::HideUI.Post(GetSpec().Name);
}

bool EventScreen::CheckEventIsActive() const {
    bool isActive = GetSpec().Window.IsActive();
    if (!isActive) ShowToast("End_Event");
    return isActive;
}

void EventScreen::Play() {
    const EventRun& run = GetSpec().Run;
    if (!CheckEventIsActive() || !GetSpec().Ticket.CheckCanAffordRun()) return;
    if (!run.Lobby.empty()) UISceneLoader::S().LoadUI(run.Lobby);
    else if (run.GetDropMultiplier) Owner().FindComponentInChildren<UIEventSelectLevel>()->Show();
    else StartRun(Difficulty::None);
}

void EventScreen::StartRun(Difficulty difficulty) {
    const EventRun& run = GetSpec().Run;
    if (Scenes::HasPreloadedScene() || !CheckEventIsActive() || !GetSpec().Ticket.CheckCanAffordRun()) return;
    const bool usesZoneMap = run.Scene.empty();
    const std::string sceneName = usesZoneMap ? std::to_string(GetFirstLevel(run).Map) : run.Scene;
    const bool isSceneLoading = MenuGameScene::S()->OpenScene(sceneName);
    if (!isSceneLoading) return;
    GetSpec().Ticket.PayForRun();
    run.CountRun();
    Live::Zone.Clear();
    if (usesZoneMap) {
        Live::Zone.SetDifficulty(difficulty);
        PoolSplash::Spawn(GetFirstLevel(run));
    }
    Live::Zone.SetZone(run.Zone);
}

void EventScreen::GotoSeason() { UISceneLoader::S().LoadUI(season); }
