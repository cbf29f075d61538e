#include "modes/tournament/duel/TournamentGameManager.h"
#include "panels/UIView.h"

namespace {
// For developers, who open it by script: fells either side of a duel.
class UITournamentCheat : public UIView {
public:
    ACTIONS(OnPlayerDead, OnBotDead)

private:
    void OnPlayerDead() { TournamentGameManager::S()->GetPlayer().Die(nullptr); }
    void OnBotDead() { TournamentGameManager::S()->GetBot().Die(nullptr); }
};
COMPONENT(UITournamentCheat, UIView)
}  // namespace
