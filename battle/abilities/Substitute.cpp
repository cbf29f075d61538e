#include "battle/abilities/Substitute.h"

#include "battle/attacks/Blasts.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

COMPONENT(Substitute)

void Substitute::Set(Hero& who, const AbilityAtrData& attributes, const Evolutions& evolutions) {
    hero = &who;
    has = evolutions;
    Hp = MaxHp = who.Hp * attributes.Hp * (has[Ultimate] ? Tuning().SubjutsuMaxHpMul : 1);
    imgHp->Amount = 1;
    content->Scale.X = who.IsFacingRight() ? 1 : -1;
    sa->puppet = who.sa->puppet;
    sa->Play("Spawn");
    who.AddDecoy(Owner());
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

// Destroys the decoy. Some branches damage or freeze the enemies around it.
void Substitute::Die() {
    Strike last{.Agent = ObjectTag::Hero, .Source = hero.Get()};
    if (has[Exploding] && hero) last.Damage.Value = hero->Dmg * Tuning().PerDmgSubjutsu;
    if (has[Icy]) last.Freeze = Tuning().TimeIceSubjutsu;
    SpawnBlast(has[Ultimate] ? *effDie_Evo : *effDie, Owner().WorldPosition(), last);
    Pool::Release(Owner());
}
