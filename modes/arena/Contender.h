#pragma once
#include "battle/fighters/Hero.h"
#include "content/arena/Arena.h"

class UIAbilityHud;

// Controls the points, level and rank bonuses of a hero in the arena. With each level, the hero grows and its blades
// spin faster.
class Contender : public Component {
public:
    Callback<> OnLevelUp;

    // Adds points, which also count as experience. Raises the hero's level by at most one. Surplus experience counts
    // for the next level.
    void IncreasePoint(int points);
    void DecreasePoint(int points);
    // Starts a routine that teaches the hero a random ability each time the hero reaches a new highest level.
    // `abilityHud` shows the ability.
    void StartLearningAbilities(UIAbilityHud& abilityHud);

    // Returns the bonuses for the hero's rank. All are 0 before the first ranking.
    const TopPvPEntity& GetRankBonuses() const;
    // Updates the speed bonus. Called when the hero's rank changes.
    void UpdateSpeedBonus();

private:
    Hero& GetHero() const { return *GetComponent<Hero>(); }
    void RaiseLevelByOne();
    void LowerLevelByOne();
    void UpdateSizeAndRotation();
    void UpdateGiantPvp() { UpdateSizeAndRotation(); }
    Routine LearnAbilityForEachNewLevel(UIAbilityHud* abilityHud);
    Routine LearnRandomAbility(UIAbilityHud* abilityHud);

    int highestLevel = 0;  // the highest level that the hero has reached so far
    ScopedHold sizeBoost, rotationBoost, speedBoost;
};
