// What the player hears and sees when the hero is hit: a scratch or a cry, and red borders.
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"
#include "ui/battle/hud/ScreenEffects.h"

COMPONENT(UIRedFlash);

void UIRedFlash::OnWake() {
    content->Owner().SetActive(false);
    Listen(On::AfterHitHero, &UIRedFlash::OnHeroHit);
}

// Flashes at each hit, but only strong ones have a sound. Weak hits add up until they are as bad as a strong one.
void UIRedFlash::OnHeroHit(const HeroHitData& hit) {
    if (!hit.Target.IsPlayer) return;
    constexpr float minorOpacity = .5f;
    const bool isMinorHit = hit.Target.IsMinorHit(hit.Damage);
    content->Alpha = isMinorHit ? minorOpacity : 1;
    Run(FlashScreenBorders());
    const float damage = hit.Damage.RealDmg / hit.Target.MaxHp;  // as a share of the maximum health
    damageSinceReaction += damage;
    damageSinceCry += damage;
    if (isMinorHit && damageSinceReaction < Hero::MinorHitFraction) return;
    damageSinceReaction = 0;
    PlayHitSound();
}

void UIRedFlash::PlayHitSound() {
    constexpr float cryThreshold = .06f;    // share of the maximum health lost since the last cry
    constexpr double scratchInterval = .5;  // seconds
    if (damageSinceCry >= cryThreshold) {
        damageSinceCry = 0;
        Sound::Play("hurt");
    } else if (Time::Now() >= nextScratchTime) {
        nextScratchTime = Time::Now() + scratchInterval;
        Sound::Play("scratch");
    }
}

Routine UIRedFlash::FlashScreenBorders() {
    content->Owner().SetActive(true);
    const float duration = Tuning().ExitRedFlash;  // seconds
    co_await Seconds(duration);
    content->Owner().SetActive(false);
}
