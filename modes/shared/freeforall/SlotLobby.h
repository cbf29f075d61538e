#pragma once
#include "modes/shared/HeroWaiting.h"
#include "save/run/Level.h"

// A slot of the lobby, which is empty or shows a hero.
class SlotLobby : public Component {
public:
    Object* txtWaiting = nullptr;
    HeroWaiting* card = nullptr;
    FIELDS(txtWaiting, card)

    void SetTaken(bool isTaken);
    void ShowPlayer();
    void ShowBot(const HeroPvpData& bot);
};
