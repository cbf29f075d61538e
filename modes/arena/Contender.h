#pragma once
#include "battle/fighters/Hero.h"
#include "content/arena/Arena.h"

class UIAbilityHud;

// The arena's rules for the hero on the same object. Points are also experience. With each level, the hero grows and
// its blades turn faster. Its place in the ranking gives bonuses or penalties.
class Contender : public Component {
public:
    Callback<> LevelledUp;

    // Adds or removes points. One call changes the level by at most one; the next call counts the remaining points.
    void IncreasePoint(int points);
    void DecreasePoint(int points);
    // Starts a routine that teaches the hero a random ability for each level reached for the first time, and shows it
    // in `roulette`.
    void StartLearning(UIAbilityHud& roulette);

    // Returns the bonuses of the hero's place in the ranking. All are 0 before the first ranking.
    const TopPvPEntity& GetBonus() const;
    // Applies the speed bonus. Called when the hero's place changes.
    void UpdateSpeed();

private:
    Hero& GetHero() const { return *Get<Hero>(); }
    void UpdateGiantPvp();
    Routine Learn(UIAbilityHud* roulette);

    int highestLevel = 0;
    Hold sizeBoost, rotationBoost, speedBoost;
};
