#include "modes/shared/freeforall/UILobby.h"
#include "modes/tournament/duel/Duel.h"

namespace {
// Starts a duel for developers. The opponent is the first bot that joins the lobby.
class UITournamentTest : public UILobby {
    void OnAllFound() override { Duel::SetOpponent(GetAllHeroesInLobby().front()); }
};
COMPONENT(UITournamentTest, UILobby)
}  // namespace
