#include "battle/abilities/Substitute.h"

#include "battle/attacks/Blasts.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

COMPONENT(Substitute);

void Substitute::Set(Hero& owner, const AbilityAtrData& attributes, const Evolutions& evolutions) {
    hero = &owner;
    takenEvolutions = evolutions;
    float ultimateHealthFactor = takenEvolutions[Ultimate] ? Tuning().SubjutsuMaxHpMul : 1;
    MaxHp = owner.Hp * attributes.Hp * ultimateHealthFactor;
    Hp = MaxHp;
    imgHp->Amount = 1;
    content->Scale.X = owner.IsFacingRight() ? 1 : -1;
    sa->puppet = owner.sa->puppet;  // the decoy looks like the hero
    sa->Play("Spawn");
    owner.AddDecoy(Owner());
    Run(DieAfter(attributes.Duration));
}

void Substitute::Hit(DamageData damage) {
    bool isDestroyed = Hp <= 0;
    if (isDestroyed || IsAllyOf(damage.Source)) return;
    float damageFactor = damage.Agent == ObjectTag::Hero ? Tuning().SubstractDmg : 1;
    Hp -= damage.Value * damageFactor;
    imgHp->Amount = std::max(0.f, Hp / MaxHp);
    sa->Flash();
    sa->Play("Hit");
    if (Hp <= 0) Die();
}

Routine Substitute::DieAfter(float delay) {
    double endTime = Time::Now() + delay;
    co_await Until([this, endTime] { return !hero || Time::Now() >= endTime; });
    Die();
}

// Destroys the decoy with a blast. The `Exploding` branch makes the blast damage enemies, and the `Icy` branch makes it
// freeze them.
void Substitute::Die() {
    Strike finalStrike{.Agent = ObjectTag::Hero, .Source = hero.Get()};
    if (takenEvolutions[Exploding] && hero) finalStrike.Damage.Value = hero->Dmg * Tuning().PerDmgSubjutsu;
    if (takenEvolutions[Icy]) finalStrike.Freeze = Tuning().TimeIceSubjutsu;
    const Template& blast = takenEvolutions[Ultimate] ? *effDie_Evo : *effDie;
    SpawnBlast(blast, Owner().WorldPosition(), finalStrike);
    Pool::Release(Owner());
}
