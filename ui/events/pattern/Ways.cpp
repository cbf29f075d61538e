/*
 * Closes event panels and then opens the place where a mission is done. If the panel can switch to
 * its own main tab, nothing is closed.
 */
#include "ui/events/pattern/Ways.h"

#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPanel.h"

namespace {
// The panel and, where that is a season, the main screen below it.
void CloseAll() {
    for (EventPanel* panel : SceneRoot::Current()->Owner().FindAllInChildren<EventPanel>())
        if (panel->IsActive()) panel->Hide();
}
}  // namespace

void Follow(Way way, EventPanel& from) {
    if (way == Way::Main && from.Tabs()->ChangeStatus(EventTabStatus::Main)) return;
    // `Way::Out` hides only this panel, unless the event's `GoClosesMain` is set.
    bool onlyLeaves = way == Way::Out && !from.Spec().Missions.GoClosesMain;
    bool leavesMainOpen = onlyLeaves || way == Way::Main || way == Way::Events;
    if (leavesMainOpen) from.Hide();
    else CloseAll();
    if (way == Way::Main) UISceneLoader::S().LoadUI(from.Spec().Screen);
    else Follow(way);
}
