#pragma once
#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/DropMotion.h"
#include "content/Loot.h"

// Comes with a holiday, and only for a while: he sheds what the event collects whenever he has lost a part of his
// health, stands still when his time is almost over, and then he is gone.
class EventBoss : public Boss {
public:
    const Template* effDisappearPrefab = nullptr;
    FIELDS(effDisappearPrefab)

    void Set() override;
    // Who is killed as he vanishes is gone at once, and sheds nothing more.
    void Die(Human* killer) override;

protected:
    struct DropParams {
        LootType Type = LootType::Pumpkin;
        float HealthPercent = 10;  // of his health
        int Count = 0;             // of items for that
        int Value = 1;             // of each
        int KillCount = 0;         // how many then
        int KillValue = 1;
        float Radius = 3;    // how far they jump, in each direction
        float Interval = 0;  // seconds between two; 0: all at once
        DropMotion Motion;   // how they look and fly
    };
    // What this one sheds, and how.
    virtual DropParams GetDropParams() const { return {}; }
    // He has just shed something, and lives.
    virtual void OnItemsDropped() {}

    // How many seconds he has left.
    void SetRemainingTime(int seconds, int panicSeconds);
    // His time is almost over: he fights no more.
    bool IsPanicking() const { return isPanic; }
    void ChooseAction() override;
    void OnDamaged() override;
    void DropLoot(bool isKilled) override;
    void PostDeath(EnemyDieData death) override;

private:
    void DropItems(int count, int value);
    Routine DropItemsOneByOne(int count, int value);
    Routine Panic();
    Routine Disappear();

    float hpAtLastDrop = 0;  // when he last shed something
    bool isPanic = false, isDisappearing = false;
    RoutineHandle droppingItems;
};
