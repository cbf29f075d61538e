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

    // Starts a run, or opens the panel that has to come first: ticket purchase, choice of a difficulty, or lobby.
    void Play();
    // Pays for a run and starts it. The payment and the new run are saved together.
    void StartRun(Difficulty difficulty);
    // Opens the panel with the event's pass or shop.
    void OpenSeasonPanel();
    void GotoSeason() { OpenSeasonPanel(); }

private:
    // Whether the event is active and the player has a ticket for a run. If not, shows a toast or the panel that sells
    // tickets.
    bool CanStartRunOrExplain() const;
};
