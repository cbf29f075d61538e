#pragma once
#include "battle/fighters/Hero.h"
#include "engine/screen/ProgressBar.h"
#include "modes/tournament/duel/TournamentBattleData.h"

// The card of one side of a duel: who it is, how much health he has, and how the rounds went.
class UIItemInfoPersontHub : public Component {
public:
    Text* nameInfoText = nullptr;
    Image* iconHero = nullptr;
    ProgressBar* pgHealth = nullptr;
    FIELDS(nameInfoText, iconHero, pgHealth)

    void SetInfor(const TournamentUserData& side, Hero& hero);
    // The marks of the rounds.
    void UpdateHUD(const TournamentUserData& side);

protected:
    void Update() override;

private:
    Ref<Hero> hero;
};
