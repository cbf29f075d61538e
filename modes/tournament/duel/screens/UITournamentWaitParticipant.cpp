#include "modes/tournament/duel/screens/UITournamentWaitParticipant.h"

COMPONENT(UITournamentWaitParticipant, UIView)

Routine UITournamentWaitParticipant::ShowFor(float duration) {
    Show();
    Hold shown([panel = Ref<UIView>(this)] {
        if (panel) panel->Hide();
    });
    co_await Seconds(duration);
}
