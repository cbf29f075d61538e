#include "modes/tournament/duel/screens/UITournamentWaitParticipant.h"

COMPONENT(UITournamentWaitParticipant, UIView);

Routine UITournamentWaitParticipant::ShowFor(float duration) {
    Show();
    const ScopedHold visiblePanel([panel = Ref<UIView>(this)] {
        if (panel) panel->Hide();
    });
    co_await Seconds(duration);
}
