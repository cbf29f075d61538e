#include "modes/shared/freeforall/UILobby.h"
#include "modes/tournament/duel/Duel.h"

namespace {
// A lobby for developers that starts a duel against the first bot that joins.
class UITournamentTest : public UILobby {
    void PrepareBattle() override { Duel::SetOpponent(GetAllHeroesInLobby().front()); }
};
COMPONENT(UITournamentTest, UILobby);
}  // namespace
