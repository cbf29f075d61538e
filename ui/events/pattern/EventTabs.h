#pragma once
#include "ui/events/pattern/EventPart.h"

ENUM(EventTabStatus, None = -1, Main, Pass, Mission, Package, Exchange, Shop)

// A tab of an event's panel.
class EventTab : public Component {
public:
    EventTabStatus status = EventTabStatus::None;
    bool isPlay = false;  // refused once the event is over
    Object *mask = nullptr, *icon = nullptr;
    FIELDS(status, isPlay, mask, icon)
    ACTIONS(OnClick)

    // Stands out if it is the chosen one.
    void ShowSelection(EventTabStatus selected);
    void OnClick();
};

// Pages of which one is shown. The page of a tab is the part of `views` that is named like it: viewMission.
class EventTabs : public Component {
public:
    std::vector<EventTab*> tabItems;
    Object* views = nullptr;
    EventTabStatus First = EventTabStatus::Main;
    EventTabStatus AfterEnd = EventTabStatus::None;  // the first page once the event is over; None: the same
    FIELDS(tabItems, views, First, AfterEnd)

    // Shows the first page.
    void ShowFirstPage();
    // Shows that page. False: there is none.
    bool ShowPage(EventTabStatus page);
    // The first page that is to be opened and that it lacks, or whose tab it lacks; None: all are there.
    EventTabStatus FindMissingPage() const;
    // Turns away from a page that is only there while the event is on.
    void LeaveEndedPages();

private:
    EventTabStatus status = EventTabStatus::None;
};
