#pragma once
#include "battle/fighters/Hero.h"

// Provides conditions for the decisions of a duel's bot: whether the bot has more health than the player, and whether
// the player has moved recently.
class BattleBehavior : public Component {
public:
    float timeCheckPlayerInput = 2;  // seconds for which a movement of the player counts as recent
    FIELDS(timeCheckPlayerInput)

    void SetFighters(Hero& bot, Hero& player);
    void SetHeros(Hero& bot, Hero& player) { SetFighters(bot, player); }
    bool HasHpBotHigher() const { return bot->Hp > player->Hp; }
    // Whether the player has moved within the last `timeCheckPlayerInput` seconds.
    bool HasPlayerInput() const;
    // Decides at random whether the bot approaches the player. Returns true with a probability of 1/3.
    static bool HasApproachPlayer();

protected:
    void OnWake() override;

private:
    void OnRecognizePlayerInput(bool isPlayerMoving);

    Ref<Hero> bot, player;
    double inputEndTime = 0;  // time until which the last movement of the player counts as recent
};
