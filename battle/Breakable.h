#pragma once
#include "battle/Hit.h"
#include "content/Loot.h"
#include "engine/Physics.h"

// A box or a crate: something may be in it. Boxes burst when the hero walks into them, crates after some hits.
class Breakable : public Component, public IHit, public IBreak {
public:
    int Life = 1;          // hits
    float Chance = 1;      // of finding anything
    bool Follows = false;  // appears again near the player when he has gone on
    const Template* burst = nullptr;
    FIELDS(Life, Chance, Follows, burst)
    ACTIONS(OnTouch)

    // What may be in it, each with its weight. Without any, coins.
    struct Content {
        float Coin = 0, Hp = 0, Diamond = 0;
        std::vector<float> Weights;  // of coins, health, diamonds and a magnet
        LootData Draw() const;
    };
    Content Inside;

    void Hit(DamageData damage) override;
    void OnBreak(DamageData) override { Break(); }

protected:
    void OnEnable() override;

private:
    void OnTouch(Collider&) { Break(); }
    void Break();
    Routine Follow();

    int left = 0;
};
