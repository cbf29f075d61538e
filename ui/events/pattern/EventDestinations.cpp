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
}  // namespace

void OpenDestination(Destination destination, EventPanel& panelToClose) {
    const EventSpec& event = panelToClose.GetSpec();
    const bool leadsToMainPage = destination == Destination::Main;
    if (leadsToMainPage && panelToClose.FindTabs()->ShowPage(EventTabStatus::Main)) return;
    const bool onlyClosesPanel = destination == Destination::ClosePanel && !event.Missions.GoClosesMainScreen;
    const bool keepsMainScreen = onlyClosesPanel || leadsToMainPage || destination == Destination::Events;
    if (keepsMainScreen) panelToClose.Hide();
    else CloseAllEventPanels();
    if (leadsToMainPage) UISceneLoader::S().LoadUI(event.ScreenPath);
    else OpenDestination(destination);
}
