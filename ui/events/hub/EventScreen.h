#pragma once
#include "ui/events/pattern/EventPanel.h"

// The main screen of an event with battles.
class EventScreen : public EventPanel {
public:
    std::string season;  // panel with the event's pass or shop
    FIELDS_AFTER(EventPanel, season)
    ACTIONS(Play, GotoSeason)

    void Show() override;
    void Hide() override;

    // Starts a run, or opens what has to come first: the purchase of tickets, the choice of a difficulty, or a lobby.
    void Play();
    // Pays for a run and starts it. Both changes are saved together.
    void OnPlay(Difficulty difficulty);
    void GotoSeason();

private:
    // Whether the event is active. Shows a toast if it is over.
    bool CheckIsActive() const;
};
