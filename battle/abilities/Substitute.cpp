/*
 * Runs the life of a decoy from its activation to the blast that ends it. Activation stores the
 * hero and a copy of the evolutions, derives the health and starts a timer. Hits lower the health,
 * and both the last hit and the timer end in the same method, which spawns the blast and gives the
 * object back to the pool.
 */
#include "battle/abilities/Substitute.h"

#include "battle/attacks/Blasts.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

COMPONENT(Substitute);

void Substitute::ActivateAsDecoyOf(Hero& originalHero, const AbilityAtrData& attributes, const Evolutions& evolutions) {
    hero = &originalHero;
    takenEvolutions = evolutions;
    const float ultimateHealthFactor = takenEvolutions[Ultimate] ? Tuning().SubjutsuMaxHpMul : 1;
    MaxHp = originalHero.Hp * attributes.Hp * ultimateHealthFactor;  // `attributes.Hp` is a share of the hero's health
    Hp = MaxHp;
    imgHp->Amount = 1;
    content->Scale.X = originalHero.IsFacingRight() ? 1 : -1;
    sa->Play("Spawn");
    originalHero.AddDecoy(Owner());
    Run(DieAfter(attributes.Duration));
}

void Substitute::Hit(DamageData damage) {
    // Hits that arrive once the health is used up are dropped, so they cannot trigger the final
    // blast again.
    const bool isDestroyed = Hp <= 0;
    if (isDestroyed || IsAllyOf(damage.Source)) return;
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
    Hp -= isHitByHero ? damage.Value * Tuning().SubstractDmg : damage.Value;
    ShowDamage();
    if (Hp <= 0) Die();
}

void Substitute::ShowDamage() {
    // The last hit can push the health below zero: 10 of 100 left and a hit of 30 gives -0.2,
    // which is shown as an empty bar.
    imgHp->Amount = std::max(0.f, Hp / MaxHp);
    sa->Flash();
    sa->Play("Hit");
}

Routine Substitute::DieAfter(float delay) {
    double endTime = Time::Now() + delay;
    // The wait also ends when the hero is gone, so the strike in `Die` may have no source.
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
