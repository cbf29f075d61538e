#pragma once
#include "battle/fighters/Hero.h"

// What the duel's bot knows about the fight.
class BattleBehavior : public Component {
public:
    float timeCheckPlayerInput = 2;  // seconds for which a step of the player's counts as recent
    FIELDS(timeCheckPlayerInput)

    void SetHeros(Hero& bot, Hero& player);
    bool HasHpBotHigher() const { return bot->Hp > player->Hp; }
    // Whether the player has moved lately.
    bool HasPlayerInput() const;
    // One time in three, anew with each call.
    static bool HasApproachPlayer();

protected:
    void OnWake() override;

private:
    void OnRecognizePlayerInput(bool moves);

    Ref<Hero> bot, player;
    double recentUntil = 0;
};
