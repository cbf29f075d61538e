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
    constexpr float flashDuration = .05f;     // seconds
    constexpr Color weakFlash{1, 1, 1, .3f};  // keeps the hero's colors, and is still visible during rapid hits
    if (!IsMinorHit(damage)) {
        ShowHurtFace();
        GetFigure()->RunWhileActive(redRim, ShowRedRim(*GetFigure()));
    }
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
    if (isHitByHero) GetFigure()->Flash(flashDuration, weakFlash);
    else if (damage.IsDirect && !immunity.IsRunning()) StartImmunity(Tuning().InvicibleTimeWhenHit);
}

void Hero::ShowDamage(const DamageData& damage) {
    DamageData displayedDamage = damage;
    displayedDamage.Value = damage.RealDmg;
    ShowDamageNumber(displayedDamage, IsPlayer);
}
