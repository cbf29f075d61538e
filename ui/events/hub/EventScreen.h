#pragma once
#include "ui/events/pattern/EventPanel.h"

// The main screen of an event that is a battle: from here its runs begin.
class EventScreen : public EventPanel {
public:
    std::string season;  // the panel with its pass or its shop
    FIELDS_AFTER(EventPanel, season)
    ACTIONS(Play, GotoSeason)

    void Show() override;
    void Hide() override;

    // Leads to whatever comes before a run: more tickets, the choice of a difficulty, a lobby.
    void Play();
    // Pays the run and goes there, both in one write.
    void OnPlay(Difficulty difficulty);
    void GotoSeason();

private:
    // Runs can begin; if not, he is told.
    bool CheckIsActive() const;
};
