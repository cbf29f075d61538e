// Effects that cover the whole screen: the sound of a hit with red borders at low health, a heartbeat at low health,
// ice while the enemies are frozen, and the flash of a nuclear explosion.
#include "ui/battle/hud/ScreenEffects.h"

#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

void UIRedFlash::OnWake() {
    content->SetActive(false);
    Listen(On::AfterHitHero, &UIRedFlash::OnHeroHit);
}

void UIRedFlash::OnHeroHit(const HeroHitData& hit) {
    if (!hit.Target.IsPlayer) return;
    const float damage = hit.Damage.RealDmg / hit.Target.MaxHp;  // as a share of the maximum health
    damageSinceReaction += damage;
    damageSinceCry += damage;
    const bool isMinorHit = hit.Target.IsMinorHit(hit.Damage);
    if (isMinorHit && damageSinceReaction < Hero::MinorHitFraction) return;  // reacts when several hits add up
    damageSinceReaction = 0;
    PlayHitSound();
    const bool isHealthLow = hit.Target.Hp < hit.Target.MaxHp * UILowHealth::LowHealth;
    if (isHealthLow) Run(flashing, FlashScreenBorders());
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
    content->SetActive(true);
    co_await Seconds(Tuning().ExitRedFlash);
    content->SetActive(false);
}

void UILowHealth::Update() {
    const Player* player = GetPlayer();
    const bool isPlayerAlive = player && !player->IsDead();
    const float healthFraction = isPlayerAlive ? player->Hp / player->MaxHp : 1;
    const bool isHealthLow = healthFraction < LowHealth;
    content->Owner().SetActive(isHealthLow);
    if (isHealthLow) AnimateHeartbeat(healthFraction / LowHealth);
}

void UILowHealth::AnimateHeartbeat(float relativeHealth) {
    constexpr float fastestRate = 1.4f, slowestRate = .65f;  // beats per second
    heartbeatProgress += Time::Delta() * Lerp(fastestRate, slowestRate, relativeHealth);
    if (heartbeatProgress >= 1) {
        heartbeatProgress -= 1;
        Sound::Play("heart");
    }
    constexpr float fullCircle = 2 * std::numbers::pi_v<float>;  // radians
    constexpr float meanOpacity = .55f, opacityAmplitude = .35f;
    content->Alpha = meanOpacity + opacityAmplitude * std::cos(fullCircle * heartbeatProgress);
}

void UIFreeze::Update() { content->SetActive(Factory::GetCurrent() && Factory::GetCurrent()->AreEnemiesFrozen()); }

void UINuclear::OnWake() {
    content->SetActive(false);
    Listen(On::StartNuclear, &UINuclear::OnNuclearExplosion);
}

void UINuclear::OnNuclearExplosion() {
    StopTweens(*content);  // otherwise, the end of the previous animation would hide the new one
    content->SetActive(true);
    Box& flash = *content->GetComponent<Box>();
    Tween fading = Animate(*content, {.Seconds = fxLiveTime}, [&flash](float progress) { flash.Alpha = 1 - progress; });
    fading.OnComplete([this] { content->SetActive(false); });
}

COMPONENT(UIRedFlash);
COMPONENT(UILowHealth);
COMPONENT(UIFreeze);
COMPONENT(UINuclear);
