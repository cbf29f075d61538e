#pragma once
#include "battle/fighters/Hero.h"
#include "battle/map/Arrow.h"
#include "framework/Events.h"

struct CurrencyData;
struct EnemyDieData;

// The hero that the player steers. He levels up, and what he picks up belongs to the run.
class Player : public Hero {
public:
    Arrow* arrow = nullptr;
    Object* posEffText = nullptr;
    const Template* txtLevelUp = nullptr;
    Particles* gain = nullptr;  // whenever he picks something up
    FIELDS(arrow, posEffText, txtLevelUp, gain)

    // The one of this battle; nothing outside of battles.
    static Player* S();

    Direction SteerDirection;  // where the stick, or whoever plays, wants him to go

    void Set() override;
    // He picks his own ability, and that of his main weapon if he is `armed`.
    void PickStartAbilities(bool withWeapon = true);
    void Loot(const LootData& loot) override;
    // What money that he picks up is worth to him: luck makes more of coins.
    CurrencyData ApplyLuck(CurrencyData currency) const;

    // The share that a membership, his star and artifacts add to all his experience.
    float GetExpBonus() const;
    // Experience from a kill or an orb. One gain raises one level at the most.
    void GainExp(int exp);
    // All levels for which he has the experience already, as when a run goes on that was left before their cards.
    void ApplyDueLevelUps();
    // Whole levels as a present.
    void ForceLevelUp(int levels);
    // What the current level asks for.
    int GetExpForNextLevel() const;
    // Level-ups that wait for their choice of cards.
    int GetRemainingLevelUp() const { return waitingLevelUps; }
    // One of them gets its cards now.
    void UseLevelUp() { waitingLevelUps--; }
    // Has the run go on with him as he is now. Level-ups that wait for their cards, and so many more, are kept as
    // experience.
    void SaveToRun(int extraLevelUps);

protected:
    void OnWake() override;
    void Update() override;
    void GetData() override;
    void DieComplete() override;
    float GetDmgValue(const DamageData& damage) const override;

private:
    void OnKillEnemy(const EnemyDieData& death);
    void TryDropHealth(Point position);
    bool HasExpForLevelUp() const;
    void LevelUp();
    Routine WaitForHealthDropCooldown();

    int waitingLevelUps = 0;
    float fractionalExp = 0;  // below one point, kept for the next gain
    RoutineHandle healthDropCooldown;
};
