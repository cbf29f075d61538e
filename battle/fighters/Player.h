#pragma once
#include "battle/fighters/Hero.h"
#include "battle/map/Arrow.h"
#include "framework/Events.h"

class SteeringInput;
struct CurrencyData;
struct EnemyDieData;

class Player;
// Returns the player's hero in the current battle, or nullptr outside of battles.
Player* GetPlayer();

// The hero that the player controls. It gains levels, and its items and abilities belong to the current run.
class Player : public Hero {
public:
    Arrow* arrow = nullptr;
    Object* posEffText = nullptr;
    const Template* txtLevelUp = nullptr;
    Particles* gain = nullptr;  // played when the player collects an item
    FIELDS(arrow, posEffText, txtLevelUp, gain)

    static Player* S() { return GetPlayer(); }

    // The direction in which the hero walks; zero = stand still. In a battle with a joystick, Update() sets it.
    Direction SteerDirection;

    void StartNewLife() override;
    // Learns the hero's own ability. If `withWeaponAbility` is true, also learns the ability of the main weapon.
    void LearnStartAbilities(bool withWeaponAbility = true);
    void Loot(const LootData& loot) override;
    // Returns the currency with the bonus from the player's luck. Luck only increases the number of coins.
    CurrencyData AddLuckBonus(CurrencyData currency) const;

    // Returns the experience bonus of membership, stars and artifacts as a fraction.
    float GetExpBonus() const;
    // Adds experience from a kill or an orb. The hero gains at most one level.
    void GainExp(int exp);
    // Gains all levels for which the player already has the experience, for example after resuming a run.
    void ApplyPendingLevelUps();
    // Gains `levelCount` levels, independent of the player's experience.
    void ForceLevelUp(int levelCount);
    // Returns the experience that the player needs to get from the current level to the next one.
    int GetExpForNextLevel() const;
    // Returns the number of level-ups for which the player has yet to choose a card.
    int GetRemainingLevelUp() const { return levelUpsWithoutCard; }
    // Marks one level-up as used. Called when the cards for the level-up are shown.
    void ConsumePendingLevelUp() { levelUpsWithoutCard--; }
    // Plays the effect of a level-up above the hero, even while game time is paused. Releasing the hold removes it.
    ScopedHold ShowLevelUpEffect();
    // Saves the hero's health, level and experience in the saved run. Level-ups for which the player has not chosen a
    // card yet are saved as experience, so that the player can choose the card after resuming the run.
    // `levelUpsFromWheel` is the number of additional level-ups from the lucky wheel that the hero has not received
    // yet. These level-ups are also saved as experience.
    void SaveHeroInCurrentRun(int levelUpsFromWheel);

protected:
    void OnWake() override;
    void OnStart() override;
    void Update() override;
    void LoadStats() override;
    void OnDeathAnimationEnded() override;
    float GetDamageBeforeArmor(const DamageData& hit) const override;

private:
    // Loads the stats of the selected hero, including the bonuses of equipment and artifacts.
    void LoadSavedStats();
    // Restores health, level and experience from the saved run.
    void RestoreRunState();
    void OnKillEnemy(const EnemyDieData& death);
    void TryDropHealthPickup(Point position);
    void DropHealthPickup(Point position);
    void WalkTowards(Direction direction);
    // Returns the experience that the hero has gained since `startLevel`, plus the experience for `additionalLevelUps`
    // more level-ups.
    int GetExpSince(int startLevel, int additionalLevelUps) const;
    bool HasMaxLevel() const;
    bool HasEnoughExpForLevelUp() const;
    void LevelUp();
    Routine WaitForHealthPickupCooldown();

    Ref<SteeringInput> steeringInput;  // nullptr outside of battles
    int levelUpsWithoutCard = 0;
    float fractionalExp = 0;  // remainder below 1 that is added to the next gain
    RoutineHandle healthDropCooldown;
};
