// The lobby of the arena. Lobbies of other battles derive from the same class, and override what differs.
#include "framework/Draws.h"
#include "modes/shared/RankedBattle.h"
#include "modes/shared/freeforall/Lobby.h"
#include "modes/shared/freeforall/UILobby.h"
#include "save/Tuning.h"
#include "save/player/Tutorial.h"

void UILobby::Show() {
    constexpr int lobbyStep = 2;  // step of the lesson in which the lobby opens
    const bool isTutorial = Save::Tutorial.IsAtStep(Lesson::Arena, lobbyStep);
    Show(isTutorial, /*onCancel=*/{});
}

HeroPvpData UILobby::GetHeroData(int playerPoints) const {
    return Lobby::GetHeroData(playerPoints, GetAllHeroesInLobby());
}

float UILobby::GetNextOpponentDelay() const {
    // The setting is that of the lobby of the titan battle, in which opponents appear more slowly.
    const float maxDelay = Tuning().MaxHeroWatingAppear - 1;
    return MathExtension::Random(Tuning().MinHeroWatingAppear, maxDelay);
}

void UILobby::PrepareBattle() { PrepareRankedBattle(); }
