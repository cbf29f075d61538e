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
    return tabs && tabs->ShowPage(EventPage::Main);
}

// Shows the event's main page, which is in the panel itself or in the event's main screen.
void GoToMainPage(EventPanel& missionPanel) {
    if (TryShowMainPage(missionPanel)) return;
    missionPanel.Hide();
    OpenPanel(missionPanel.GetSpec().ScreenPath);
}
}  // namespace

void ClosePanelAndOpenScreen(EventPanel& missionPanel, MenuScreen screenToOpen) {
    if (screenToOpen == MenuScreen::Main) {
        GoToMainPage(missionPanel);
        return;
    }
    const bool staysInEvent = screenToOpen == MenuScreen::PreviousScreen || screenToOpen == MenuScreen::Events;
    if (staysInEvent) missionPanel.Hide();
    else CloseAllEventPanels();
    OpenMenuScreen(screenToOpen);
}
