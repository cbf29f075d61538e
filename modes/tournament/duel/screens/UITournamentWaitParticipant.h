#pragma once
#include "panels/UIView.h"

// Says that the opponent is still choosing.
class UITournamentWaitParticipant : public UIView {
public:
    // It is seen for as long as this runs.
    Routine ShowFor(float duration);
};
