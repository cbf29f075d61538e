#pragma once
#include "battle/enemies/bosses/Boss.h"
#include "content/Loot.h"

// Comes with a holiday, and only for a while: he sheds what the event collects whenever he has lost a part of his
// health, stands still when his time is almost over, and then he is gone.
class EventBoss : public Boss {
public:
    const Template* effDisappearPrefab = nullptr;
    FIELDS(effDisappearPrefab)

    void Set() override;
    void Hit(DamageData damage) override;

protected:
    struct Shedding {
        LootType What = LootType::Pumpkin;
        float Percent = 10;  // of his health
        int Number = 0;      // of items for that
        int Worth = 1;       // of each
        int WhenKilled = 0;  // how many then
        int WorthWhenKilled = 1;
        float Radius = 3;
    };
    virtual Shedding Sheds() const { return {}; }
    virtual void OnShed() {}

    // How many seconds he has left.
    void CountDown(int seconds, int panicAt);
    void OnDie(bool counts) override;

private:
    void Shed(int number, int worth);
    Routine Panic();

    float lastHp = 0;  // when he last shed something
    bool isDisappear = false;
};
