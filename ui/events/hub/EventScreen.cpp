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

// Whether the run uses the map of a zone. Other runs have their own scene.
bool UsesZoneMap(const EventRun& run) { return run.Scene.empty(); }

// Whether the player chooses a difficulty. Only runs with difficulties multiply the dropped items.
bool HasDifficulties(const EventRun& run) { return run.GetDropMultiplier != nullptr; }

std::string GetSceneName(const EventRun& run) {
    return UsesZoneMap(run) ? std::to_string(GetFirstLevel(run).Map) : run.Scene;
}

void PreloadEnemies(const LevelEntity& level) { PoolSplash::Spawn(level); }

// Replaces the data of the previous run. `difficulty` only affects runs that use the map of a zone.
void PrepareRun(const EventRun& run, Difficulty difficulty) {
    Live::Zone.Clear();
    if (UsesZoneMap(run)) {
        Live::Zone.SetDifficulty(difficulty);
        PreloadEnemies(GetFirstLevel(run));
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
    if (!GetSpec().Window.IsActive()) {
        ShowToast("End_Event");
        return false;
    }
    return GetSpec().Ticket.CheckAffordability();  // opens the pop-up that sells tickets if the player has none
}

void EventScreen::Play() {
    const EventRun& run = GetSpec().Run;
    if (!CanStartRunOrExplain()) return;
    if (!run.Lobby.empty()) OpenPanel(run.Lobby);
    else if (HasDifficulties(run)) Owner().FindComponentInChildren<UIEventSelectLevel>()->Show();
    else StartRun(Difficulty::None);
}

void EventScreen::StartRun(Difficulty difficulty) {
    const bool isAlreadyStarting = Scenes::HasPreloadedScene();
    if (isAlreadyStarting) return;
    // Check again, because the event may have ended while the player chose a difficulty.
    if (!CanStartRunOrExplain()) return;
    const EventRun& run = GetSpec().Run;
    const bool isSceneLoading = GetMenuScene()->OpenScene(GetSceneName(run));
    if (!isSceneLoading) return;
    // The scene opens only after a loading screen, so there is still time to prepare its data.
    GetSpec().Ticket.PayForRun();
    run.CountRun();
    PrepareRun(run, difficulty);
}

void EventScreen::GotoSeason() { OpenPanel(season); }
