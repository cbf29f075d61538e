#include "ui/events/pattern/EventDestinations.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPanel.h"

namespace {
// The panel and, where that is a season, the main screen below it.
void CloseAll() {
    for (EventPanel* panel : SceneRoot::GetCurrent()->Owner().FindAllInChildren<EventPanel>())
        if (panel->IsActive()) panel->Hide();
}
}  // namespace

void OpenDestination(Destination destination, EventPanel& panel) {
    if (destination == Destination::Main && panel.FindTabs()->ShowPage(EventTabStatus::Main)) return;
    bool onlyLeaves = destination == Destination::ClosePanel && !panel.GetSpec().Missions.GoClosesMainScreen;
    bool leavesMainOpen = onlyLeaves || destination == Destination::Main || destination == Destination::Events;
    if (leavesMainOpen) panel.Hide();
    else CloseAll();
    if (destination == Destination::Main) UISceneLoader::S().LoadUI(panel.GetSpec().ScreenPath);
    else OpenDestination(destination);
}
