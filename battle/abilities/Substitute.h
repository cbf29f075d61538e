#pragma once
#include "battle/abilities/AbilityAtrData.h"
#include "battle/abilities/Evolutions.h"
#include "battle/fighters/Hero.h"

// A decoy that looks like the hero and draws the enemies' attacks until it is destroyed.
class Substitute : public Component, public IHit, public ISide {
public:
    enum Branch { Exploding, Icy, Twin };  // branches of the ability that creates decoys

    Puppet* sa = nullptr;           // the figure
    Object* content = nullptr;      // visible part
    Image* imgHp = nullptr;         // the health bar
    RotatingRing* knife = nullptr;  // blades that circle the ultimate decoy
    // Effects for the destruction of a normal and an ultimate decoy.
    const Template *effDie = nullptr, *effDie_Evo = nullptr;
    FIELDS(sa, content, imgHp, knife, effDie, effDie_Evo)

    // Activates the decoy. Its health is a fraction of the hero's current health.
    void ActivateAsDecoyOf(Hero& originalHero, const AbilityAtrData& attributes, const Evolutions& evolutions);

    // Ignores attacks by the hero and the hero's allies.
    void Hit(DamageData damage) override;
    bool IsAllyOf(const Human* fighter) const override { return hero && hero->IsAllyOf(fighter); }

private:
    void ShowDamage();
    Routine DieAfter(float delay);
    void Die();

    Ref<Hero> hero;
    Evolutions takenEvolutions{};
    float Hp = 0, MaxHp = 0;
};
