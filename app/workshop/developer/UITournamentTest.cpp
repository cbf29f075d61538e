#include "modes/shared/freeforall/UILobby.h"
#include "modes/tournament/duel/Duel.h"

namespace {
// The developers' way into a duel: the arena's lobby fills, and the first of its bots is the opponent.
class UITournamentTest : public UILobby {
    void OnAllFound() override { Duel::SetOpponent(GetAllHeroesInLobby().front()); }
};
COMPONENT(UITournamentTest, UILobby)
}  // namespace
