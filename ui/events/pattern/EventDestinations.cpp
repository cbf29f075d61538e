#include "ui/events/pattern/EventDestinations.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPanel.h"

namespace {
// Closes all open event panels, including the main screen of the event.
void CloseAllEventPanels() {
    for (EventPanel* panel : SceneRoot::GetCurrent()->Owner().FindComponentsInChildren<EventPanel>())
        if (panel->IsActive()) panel->Hide();
}

// Shows the main page of the panel. Returns false if the panel has no such page.
bool TryShowMainPage(EventPanel& panel) {
    EventTabs* tabs = panel.FindTabs();
    return tabs && tabs->ShowPage(EventTabStatus::Main);
}
}  // namespace

void OpenDestination(Destination destination, EventPanel& panelToClose) {
    const EventSpec& event = panelToClose.GetSpec();
    const bool leadsToMainPage = destination == Destination::Main;
    if (leadsToMainPage && TryShowMainPage(panelToClose)) return;
    const bool onlyClosesPanel = destination == Destination::ClosePanel && !event.Missions.GoClosesMainScreen;
    const bool keepsMainScreen = onlyClosesPanel || leadsToMainPage || destination == Destination::Events;
    if (keepsMainScreen) panelToClose.Hide();
    else CloseAllEventPanels();
    if (leadsToMainPage) UISceneLoader::S().LoadUI(event.ScreenPath);
    else OpenDestination(destination);
}
