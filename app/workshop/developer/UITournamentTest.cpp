#include "modes/shared/freeforall/UILobby.h"
#include "modes/tournament/duel/Duel.h"
#include "save/player/Tutorial.h"

namespace {
// The developers' way into a duel: the arena's lobby fills, and the first of its bots is the opponent.
class UITournamentTest : public UILobby {
    void Show() override { UILobby::Show(Save::Tutorial.IsAt(Lesson::Arena, 2), {}); }
    void OnFull() override { Duel::SetOpponent(GetAllHeroesInLobby().front()); }
};
COMPONENT(UITournamentTest, UILobby)
}  // namespace
