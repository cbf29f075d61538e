#pragma once
#include "engine/screen/Text.h"
#include "ui/events/hub/EventModeItem.h"

// The card of an event in the Events tab. If the player has unlocked the event but its next season has not started, a
// strip replaces the card.
class UIEventModeItem : public Component {
public:
    Object* card = nullptr;
    Text *txtTitle = nullptr, *dialogText = nullptr;           // name and description of the event
    Object* uiUnlock = nullptr;                                // visible if the event is unlocked
    Object* uiNotify = nullptr;                                // dot that shows that the player has a ticket
    Text *txtTimeRemaining = nullptr, *txtPlayTime = nullptr;  // remaining time and number of tickets
    Object* uiLock = nullptr;                                  // visible if the event is locked
    Text *txtUnlockRequire = nullptr, *txtNextSeason = nullptr;
    Object* strip = nullptr;
    Text *txtStripTitle = nullptr, *txtStripNextSeason = nullptr;
    std::string description;  // translation key
    FIELDS(card, txtTitle, dialogText, uiUnlock, uiNotify, txtTimeRemaining, txtPlayTime, uiLock, txtUnlockRequire,
           txtNextSeason, strip, txtStripTitle, txtStripNextSeason, description)
    ACTIONS(OnClick)

    // Shows an event, and updates the card every second.
    void Set(const EventModeItem& newEvent);
    // Opens the event, or explains why it is not open.
    void OnClick();

private:
    Routine UpdateEverySecond();
    void ShowTexts();
    void ShowNextSeason(const EventTimeWindow& window);
    void ShowTickets(const EventTimeWindow& window);
    void ShowCountdown(const EventTimeWindow& window);

    EventModeItem event;
};
