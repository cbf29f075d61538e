#pragma once
#include "battle/fighters/Hero.h"
#include "engine/screen/ProgressBar.h"
#include "modes/tournament/duel/TournamentBattleData.h"

// Shows one side of a duel: name, picture, health and the results of the rounds.
class UIItemInfoPersontHub : public Component {
public:
    Text* nameInfoText = nullptr;
    Image* iconHero = nullptr;
    ProgressBar* pgHealth = nullptr;
    FIELDS(nameInfoText, iconHero, pgHealth)

    void SetInfor(const TournamentUserData& participant, Hero& hero);
    // Updates the results of the rounds.
    void UpdateHUD(const TournamentUserData& participant);

protected:
    void Update() override;

private:
    Ref<Hero> hero;
};
