// The screen of an event, from which the player starts the event's battles.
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

std::string GetSceneName(const EventRun& run) {
    return run.UsesCampaignMap() ? std::to_string(GetFirstLevel(run).Map) : run.Scene;
}

// Replaces the data of the previous run. Only runs on a map of the campaign have a difficulty.
void PrepareRun(const EventRun& run, Difficulty difficulty) {
    Live::Zone.Clear();
    if (run.UsesCampaignMap()) {
        Live::Zone.SetDifficulty(difficulty);
        PoolSplash::Spawn(GetFirstLevel(run));  // preloads the enemies
    }
    Live::Zone.SetZone(run.Zone);
}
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

bool EventScreen::CanStartRunOrExplain() const {
    if (GetSpec().Window.IsActive()) return GetSpec().Ticket.CanPayOrOfferTickets();
    ShowToast("End_Event");
    return false;
}

void EventScreen::Play() {
    const EventRun& run = GetSpec().Run;
    if (!CanStartRunOrExplain()) return;
    if (!run.Lobby.empty()) OpenPanel(run.Lobby);
    else if (run.HasDifficulties()) Owner().FindComponentInChildren<UIEventSelectLevel>()->Show();
    else StartRun(Difficulty::None);
}

void EventScreen::StartRun(Difficulty difficulty) {
    const bool isAlreadyStarting = Scenes::HasPreloadedScene();
    if (isAlreadyStarting) return;
    // Check again, because the event may have ended while the player chose a difficulty.
    if (!CanStartRunOrExplain()) return;
    const EventRun& run = GetSpec().Run;
    // Open the scene first, because the player must not pay if this fails. The scene itself starts in a later step, so
    // it finds the data that PrepareRun() stores.
    const bool isSceneLoading = GetMenuScene()->OpenScene(GetSceneName(run));
    if (!isSceneLoading) return;
    GetSpec().Ticket.PayForRun();
    run.CountRun();
    PrepareRun(run, difficulty);
}

void EventScreen::OpenSeasonPanel() { OpenPanel(season); }
