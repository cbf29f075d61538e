#include "ui/events/pattern/EventDestinations.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPanel.h"

namespace {
// Closes all open event panels, including the main screen of the event.
void CloseAllEventPanels() {
    for (EventPanel* panel : SceneRoot::GetCurrent()->Owner().FindAllInChildren<EventPanel>())
        if (panel->IsActive()) panel->Hide();
}
}  // namespace

void OpenDestination(Destination destination, EventPanel& panel) {
    if (destination == Destination::Main && panel.FindTabs()->ShowPage(EventTabStatus::Main)) return;
    bool onlyClosesPanel = destination == Destination::ClosePanel && !panel.GetSpec().Missions.GoClosesMainScreen;
    bool keepsMainScreen = onlyClosesPanel || destination == Destination::Main || destination == Destination::Events;
    if (keepsMainScreen) panel.Hide();
    else CloseAllEventPanels();
    if (destination == Destination::Main) UISceneLoader::S().LoadUI(panel.GetSpec().ScreenPath);
    else OpenDestination(destination);
}
