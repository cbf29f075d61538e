#pragma once
#include "panels/UIView.h"

// Shows that the opponent is still choosing abilities.
class UITournamentWaitParticipant : public UIView {
public:
    // Shows the panel for `duration` seconds, or until the routine is stopped.
    Routine ShowFor(float duration);
};
