#pragma once
#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Hop.h"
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
    struct Shedding {
        LootType What = LootType::Pumpkin;
        float Percent = 10;  // of his health
        int Number = 0;      // of items for that
        int Worth = 1;       // of each
        int WhenKilled = 0;  // how many then
        int WorthWhenKilled = 1;
        float Radius = 3;  // how far they jump, in each direction
        float Every = 0;   // seconds between two; 0: all at once
        Hop Jump;          // how they look and fly
    };
    // What this one sheds, and how.
    virtual Shedding Sheds() const { return {}; }
    // He has just shed something, and lives.
    virtual void OnShed() {}

    // How many seconds he has left.
    void CountDown(int seconds, int panicAt);
    // His time is almost over: he fights no more.
    bool IsPanic() const { return isPanic; }
    void Decide() override;
    void OnHurt() override;
    void DropLoot(bool isKilled) override;
    void TellDeath(EnemyDieData death) override;

private:
    void Shed(int number, int worth);
    Routine Scatter(int number, int worth);
    Routine Panic();
    Routine Disappear();

    float lastHp = 0;  // when he last shed something
    bool isPanic = false, isDisappear = false;
    RoutineHandle scattering;
};
