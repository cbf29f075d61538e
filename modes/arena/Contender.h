#pragma once
#include "battle/fighters/Hero.h"
#include "content/arena/Arena.h"

class UIAbilityHud;

// Applies the arena's rules to the hero on the same object. Points are also experience. With each level, the hero grows
// and its blades turn faster. The hero's rank gives bonuses or penalties.
class Contender : public Component {
public:
    Callback<> LevelledUp;

    // Adds points. One call raises the level by at most one. Remaining points count in the next call.
    void IncreasePoint(int points);
    void DecreasePoint(int points);
    // Starts a routine that teaches the hero a random ability for each new highest level, and shows it in `roulette`.
    void StartLearning(UIAbilityHud& roulette);

    // Returns the bonuses for the hero's rank. All are 0 before the first ranking.
    const TopPvPEntity& GetBonus() const;
    // Updates the speed bonus. Called when the hero's rank changes.
    void UpdateSpeed();

private:
    Hero& GetHero() const { return *Get<Hero>(); }
    void UpdateGiantPvp();
    Routine Learn(UIAbilityHud* roulette);

    int highestLevel = 0;
    Hold sizeBoost, rotationBoost, speedBoost;
};
