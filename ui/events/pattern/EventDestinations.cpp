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
    if (destination == Destination::Main && panelToClose.FindTabs()->ShowPage(EventTabStatus::Main)) return;
    bool onlyClosesPanel =
        destination == Destination::ClosePanel && !panelToClose.GetSpec().Missions.GoClosesMainScreen;
    bool keepsMainScreen = onlyClosesPanel || destination == Destination::Main || destination == Destination::Events;
    if (keepsMainScreen) panelToClose.Hide();
    else CloseAllEventPanels();
    if (destination == Destination::Main) UISceneLoader::S().LoadUI(panelToClose.GetSpec().ScreenPath);
    else OpenDestination(destination);
}
