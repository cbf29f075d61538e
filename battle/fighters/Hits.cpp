// What happens when a hero is hit. The rules of the battle, the armor, abilities and a shield reduce the damage, in
// this order. HitReactions.cpp shows the hit and makes the hero immune for a moment.
//
// Each hit posts these events, in this order:
// - BeforeHitHero: abilities can reduce the damage.
// - HitHero: the hero is about to lose health.
// - AfterHitHero: contains the final damage.
// - HeroTakeDmgEvent: the hit is over. Only this event is also posted if the rules have prevented all damage.
#include "battle/attacks/Shield.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "framework/Events.h"
#include "save/Tuning.h"

void Hero::Hit(DamageData damage) {
    const bool isOwnAttack = damage.Source == this;
    const bool cannotBeHurt = Immune || Time::IsPaused();  // prevents deaths while the player chooses a card
    if (isOwnAttack || cannotBeHurt || IsDead()) return;
    damage.Value = GetDamageBeforeArmor(damage) * (1 - GetArmor());
    if (damage.Value > 0) TakeDamage(ReduceDamage(damage));
    On::HeroTakeDmgEvent.Post(*this);
}

float Hero::GetDamageBeforeArmor(const DamageData& hit) const {
    return BattleRules::GetCurrent().GetDamageTaken(*this, hit);
}

float Hero::GetArmor() const {
    constexpr float maxArmor = .5f;
    return std::clamp(DmgNegate / 100, 0.f, maxArmor);
}

DamageData Hero::ReduceDamage(DamageData damage) {
    On::BeforeHitHero.Post({*this, damage});  // the event refers to `damage`, so that listeners can change it
    if (shield) damage.Value = shield->Hit(damage.Value);
    return damage;
}

void Hero::TakeDamage(DamageData damage) {
    const float lostHealth = damage.RollDamage();  // also marks the hit as critical, at random
    DisplayHit(damage);
    On::HitHero.Post();
    ReactToHit(damage);
    SubtractHp(lostHealth);
    On::AfterHitHero.Post({*this, damage});
    if (IsDead()) Die(damage.Source);
}

void Hero::Freeze(float duration, ObjectTag cause) {
    const bool isFrozenByHero = cause == ObjectTag::Hero;
    Human::Freeze(isFrozenByHero ? duration * Tuning().RatioTimeFreeze : duration, cause);
}
