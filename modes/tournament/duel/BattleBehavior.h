#pragma once
#include "battle/fighters/Hero.h"

// Provides the bot of a duel with information about the fight.
class BattleBehavior : public Component {
public:
    float timeCheckPlayerInput = 2;  // seconds for which a movement of the player counts as recent
    FIELDS(timeCheckPlayerInput)

    void SetHeros(Hero& bot, Hero& player);
    bool HasHpBotHigher() const { return bot->Hp > player->Hp; }
    // Whether the player has moved recently.
    bool HasPlayerInput() const;
    // Returns true in one of three cases, drawn again for each call.
    static bool HasApproachPlayer();

protected:
    void OnWake() override;

private:
    void OnRecognizePlayerInput(bool moves);

    Ref<Hero> bot, player;
    double recentUntil = 0;
};
