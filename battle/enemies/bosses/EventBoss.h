#pragma once
#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/DropMotion.h"
#include "content/Loot.h"

// Base class for bosses of holiday events. Such a boss drops event items when it loses health. It stands still when its
// time is almost over, and then disappears.
class EventBoss : public Boss {
public:
    const Template* effDisappearPrefab = nullptr;
    FIELDS(effDisappearPrefab)

    void StartNewLife() override;
    // If the boss is killed while it disappears, it vanishes at once and drops its normal loot, but no event items.
    void Die(Human* killer) override;

protected:
    struct DropParams {
        LootType Type = LootType::Pumpkin;
        float HealthLossPerDrop = 10;  // percentage of the maximum health
        int ItemsPerDrop = 0;
        int ItemValue = 1;  // for example, the number of pumpkins that an item contains
        int ItemCountAfterKill = 0;
        int ItemValueAfterKill = 1;
        float Radius = 3;    // maximum distance to the boss on each axis
        float Interval = 0;  // seconds between two items; 0 = all at once
        DropMotion Motion;   // movement of each dropped item
    };
    // Returns which event items the boss drops, and how often.
    virtual DropParams GetDropParams() const { return {}; }
    // Called when the boss has dropped event items because it has lost health. Not called after the boss's death.
    virtual void OnItemsDropped() {}

    // Sets the remaining time of the boss. The boss stops fighting at `stopFightingThreshold` and disappears at 0.
    void SetRemainingTime(int seconds, int stopFightingThreshold);
    // Whether the boss has stopped fighting because it will disappear soon.
    bool IsAboutToDisappear() const { return stage != Stage::Fighting; }
    void StartNextAction() override;
    void OnDamaged() override;
    void DropLootForKill() override;
    void PostDeathEvent(EnemyDieData death) override;

private:
    void DropItems(int count, int itemValue);
    Routine DropItemsOneByOne(int count, int itemValue);
    Routine StandStill();
    Routine Disappear();
    void Vanish(Human* lastAttacker);

    enum class Stage { Fighting, StandingStill, Disappearing };
    Stage stage = Stage::Fighting;
    float healthAtLastDrop = 0;
    RoutineHandle droppingItems;
};
