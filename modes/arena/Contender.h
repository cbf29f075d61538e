#pragma once
#include "battle/fighters/Hero.h"
#include "content/arena/Arena.h"

// What the arena makes of the hero on the same object. His points are his experience too, by which he grows and his
// blades turn faster; his place in the ranking helps or hinders him.
class Contender : public Component {
public:
    Callback<> LevelledUp;

    // Neither moves him by more than one level; what is left over counts the next time.
    void IncreasePoint(int points);
    void DecreasePoint(int points);

    // What his place brings; nothing at all before he has one.
    const TopPvPEntity& Bonus() const;
    // Lets him walk as fast as his place says.
    void UpdateSpeed();

private:
    Hero& Who() const { return *Get<Hero>(); }
    void UpdateGiantPvp();

    Hold bigger, whirling, faster;
};
