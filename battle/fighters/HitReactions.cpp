// How a hero reacts to a hit, and how the game shows it: a hurt face, a red rim, a flash, and the lost health.
#include "battle/fighters/Hero.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

static Routine WearHurtFace(Puppet& figure) {
    constexpr double duration = .45;  // seconds
    figure.SetSkin("Hurt");
    const ScopedHold face([reference = Ref(figure)] {
        if (reference) reference->SetSkin("");
    });
    co_await Seconds(duration);
}

static Routine ShowRedRim(Puppet& figure) {
    constexpr double duration = .12;                // seconds
    constexpr Color rimColor{1, .16f, .08f, .99f};  // a transparent tint only colors the rim
    const ScopedHold rim = figure.ApplyTint(rimColor);
    co_await Seconds(duration);
}

void Hero::ShowHurtFace() { GetFigure()->RunWhileActive(hurtFace, WearHurtFace(*GetFigure())); }

// After a hit by an enemy, the hero is immune for a moment, so that a crowd cannot kill it at once. Rivals hit much
// more often, so the hero only flashes.
void Hero::ReactToHit(const DamageData& damage) {
    constexpr float flashDuration = .05f;      // seconds
    constexpr Color weakFlash{1, 1, 1, .25f};  // a stronger one would hide the hero's colors
    if (!IsMinorHit(damage)) {
        ShowHurtFace();
        GetFigure()->RunWhileActive(redRim, ShowRedRim(*GetFigure()));
    }
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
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
