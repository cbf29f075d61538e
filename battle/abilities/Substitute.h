#pragma once
#include "battle/abilities/AbilityAtrData.h"
#include "battle/abilities/Evolutions.h"
#include "battle/fighters/Hero.h"

// A scarecrow that looks like the hero. Enemies go for it instead of him until it falls.
class Substitute : public Component, public IHit, public ISide {
public:
    enum Branch { Exploding, Icy, Twin };  // of the ability that leaves it

    Puppet* sa = nullptr;
    Object* content = nullptr;  // what is seen of it
    Image* imgHp = nullptr;
    Knife* knife = nullptr;                                   // turns around it when it is an ultimate
    const Template *effDie = nullptr, *effDie_Evo = nullptr;  // its end, and that of an ultimate
    FIELDS(sa, content, imgHp, knife, effDie, effDie_Evo)

    // Begins to stand in for the hero, who gives it a share of his health.
    void Set(Hero& hero, const AbilityAtrData& attributes, const Evolutions& evolutions);

    // His own attacks do it no harm.
    void Hit(DamageData damage) override;
    bool IsAllyOf(const Human* fighter) const override { return hero && hero->IsAllyOf(fighter); }

private:
    Routine DieAfter(float delay);
    void Die();

    Ref<Hero> hero;
    Evolutions has{};
    float Hp = 0, MaxHp = 0;
};
