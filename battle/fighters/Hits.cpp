// What happens when a hero is hit. The rules of the battle, the armor, abilities and a shield reduce the damage, in
// this order. Afterwards, the hero is immune for a moment, so that a crowd of enemies cannot kill it at once.
//
// Each hit posts these events, in this order:
// - BeforeHitHero: listeners can change the damage.
// - HitHero: the hero is about to lose health.
// - AfterHitHero: contains the final damage.
// - HeroTakeDmgEvent: the hit is over. Only this event is also posted if the armor has absorbed the whole hit.
#include "battle/attacks/Shield.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "framework/Events.h"
#include "save/Tuning.h"

// Shows the face of a hurt hero for a moment, and a red rim when the hit lands.
static Routine ShowPain(Puppet& figure) {
    constexpr double rimDuration = .12, faceDuration = .45;  // seconds
    constexpr Color rimColor{1, .16f, .08f, .99f};           // a transparent tint only colors the rim
    figure.SetSkin("Hurt");
    const ScopedHold faceHold([reference = Ref(figure)] {
        if (reference) reference->SetSkin("");
    });
    ScopedHold rimHold = figure.ApplyTint(rimColor);
    co_await Seconds(rimDuration);
    rimHold.Release();
    co_await Seconds(faceDuration - rimDuration);
}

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
    On::BeforeHitHero.Post({*this, damage});  // passes a reference, so that abilities can reduce `damage`
    if (shield) damage.Value = shield->Hit(damage.Value);
    return damage;
}

void Hero::TakeDamage(DamageData damage) {
    const float lostHealth = damage.RollDamage();  // also decides whether the hit is critical
    DisplayHit(damage);
    On::HitHero.Post();
    if (!IsMinorHit(damage)) {
        pain.Kill();
        GetFigure()->RunWhileActive(pain, ShowPain(*GetFigure()));
    }
    ReactToHit(damage);
    SubtractHp(lostHealth);
    On::AfterHitHero.Post({*this, damage});
    if (IsDead()) Die(damage.Source);
}

void Hero::ReactToHit(const DamageData& damage) {
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
    constexpr float flashDuration = .05f;      // seconds
    constexpr Color weakFlash{1, 1, 1, .25f};  // rivals hit so often that a strong flash would hide the hero's colors
    if (isHitByHero) GetFigure()->Flash(flashDuration, weakFlash);
    else if (damage.IsDirect && !immunity.IsRunning()) StartImmunity(Tuning().InvicibleTimeWhenHit);
}

// Rounds up the damage by other heroes, which is often less than 1.
void Hero::ShowDamage(const DamageData& damage) {
    const float lostHealth = damage.RealDmg;
    const bool isAbsorbedByShield = lostHealth <= 0;
    if (isAbsorbedByShield) return;
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
    DamageData displayedDamage = damage;
    displayedDamage.Value = isHitByHero ? std::ceil(lostHealth) : lostHealth;
    ShowDamageNumber(displayedDamage, IsPlayer);
}

// Returns a position above the health bar and the name, if they are above the head.
Point Hero::GetNumberPosition() const {
    constexpr float nameHeight = 1.2f, headHeight = 1.2f;
    const float height = BattleRules::GetCurrent().ShowsNames ? nameHeight + headHeight * (Size - 1) : 0;
    return Human::GetNumberPosition() + Vec{0, height};
}

void Hero::Freeze(float duration, ObjectTag cause) {
    const bool isFrozenByHero = cause == ObjectTag::Hero;
    Human::Freeze(isFrozenByHero ? duration * Tuning().RatioTimeFreeze : duration, cause);
}
