#include "battle/abilities/Substitute.h"

#include "battle/attacks/Blasts.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

COMPONENT(Substitute)

void Substitute::Set(Hero& owner, const AbilityAtrData& attributes, const Evolutions& evolutions) {
    hero = &owner;
    takenEvolutions = evolutions;
    Hp = MaxHp = owner.Hp * attributes.Hp * (takenEvolutions[Ultimate] ? Tuning().SubjutsuMaxHpMul : 1);
    imgHp->Amount = 1;
    content->Scale.X = owner.IsFacingRight() ? 1 : -1;
    sa->puppet = owner.sa->puppet;
    sa->Play("Spawn");
    owner.AddDecoy(Owner());
    Run(DieAfter(attributes.Duration));
}

void Substitute::Hit(DamageData damage) {
    if (Hp <= 0 || IsAllyOf(damage.Source)) return;
    Hp -= damage.Value * (damage.Agent == ObjectTag::Hero ? Tuning().SubstractDmg : 1);
    imgHp->Amount = std::max(0.f, Hp / MaxHp);
    sa->Flash();
    sa->Play("Hit");
    if (Hp <= 0) Die();
}

Routine Substitute::DieAfter(float delay) {
    double end = Time::Now() + delay;
    co_await Until([this, end] { return !hero || Time::Now() >= end; });
    Die();
}

// Destroys the decoy with a blast. The `Exploding` branch makes the blast damage enemies, and the `Icy` branch makes it
// freeze them.
void Substitute::Die() {
    Strike finalStrike{.Agent = ObjectTag::Hero, .Source = hero.Get()};
    if (takenEvolutions[Exploding] && hero) finalStrike.Damage.Value = hero->Dmg * Tuning().PerDmgSubjutsu;
    if (takenEvolutions[Icy]) finalStrike.Freeze = Tuning().TimeIceSubjutsu;
    SpawnBlast(takenEvolutions[Ultimate] ? *effDie_Evo : *effDie, Owner().WorldPosition(), finalStrike);
    Pool::Release(Owner());
}
