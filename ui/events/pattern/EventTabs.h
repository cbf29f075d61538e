#pragma once
#include "ui/events/pattern/EventPart.h"

ENUM(EventTabStatus, None = -1, Main, Pass, Mission, Package, Exchange, Shop)

class EventTab : public Component {
public:
    EventTabStatus status = EventTabStatus::None;
    bool isPlay = false;  // whether the page can be used only while the event is active
    Object *mask = nullptr, *icon = nullptr;
    FIELDS(status, isPlay, mask, icon)
    ACTIONS(OnClick)

    // Highlights the tab if it is selected.
    void UpdateHighlight(EventTabStatus selectedTab);
    void OnClick();
};

// Shows one page at a time. The page of a tab is the child of `views` whose name is "view" + status, such as
// "viewMission".
class EventTabs : public Component {
public:
    std::vector<EventTab*> tabItems;
    Object* views = nullptr;
    EventTabStatus First = EventTabStatus::Main;
    // First page after the event has ended. None = same as `First`.
    EventTabStatus AfterEnd = EventTabStatus::None;
    FIELDS(tabItems, views, First, AfterEnd)

    // Shows `First` or, after the event has ended, `AfterEnd`.
    void ShowFirstPage();
    // Shows a page. Returns false if the page has no tab.
    bool ShowPage(EventTabStatus page);
    // Returns a page that is missing in the template, or None if the template is complete. Used by the content check.
    EventTabStatus FindMissingPage() const;
    // Opens another page if the current page needs an active event.
    void LeavePageAfterEventEnd();

private:
    EventTabStatus status = EventTabStatus::None;
};
