#pragma once
#include "ui/events/pattern/EventPart.h"

ENUM(EventPage, None = -1, Main, Pass, Mission, Package, Exchange, Shop)

class EventTab : public Component {
public:
    EventPage status = EventPage::None;
    bool isPlay = false;  // whether the page can be used only while the event is active
    Object *mask = nullptr, *icon = nullptr;
    FIELDS(status, isPlay, mask, icon)
    ACTIONS(OnClick)

    // Highlights the tab if it is selected.
    void UpdateHighlight(EventPage selectedPage);
    void OnClick();
};

// Shows one page at a time. The page of a tab is the child of `views` whose name is "view" + status, such as
// "viewMission".
class EventTabs : public Component {
public:
    std::vector<EventTab*> tabItems;
    Object* views = nullptr;
    EventPage First = EventPage::Main;
    // Start page after the event has ended. None = same as `First`.
    EventPage AfterEnd = EventPage::None;
    FIELDS(tabItems, views, First, AfterEnd)

    // Shows the start page of the event, which the member `First` defines. After the event has ended, shows the page in
    // the member `AfterEnd` instead, if this member is set.
    void ShowFirstPage();
    // Shows a page. Returns false if the page has no tab.
    bool ShowPage(EventPage page);
    // Returns a page that is missing in the template, or None if the template is complete. Used by the content check.
    EventPage FindPageMissingInTemplate() const;
    // Call this after the event has ended. If the current page needs an active event, opens the start page instead.
    void LeavePageAfterEventEnd();

private:
    EventPage status = EventPage::None;
};
