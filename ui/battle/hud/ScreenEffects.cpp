// Effects that cover the whole screen: a heartbeat at low health, ice while the enemies are frozen, and the flash of a
// nuclear explosion. HeroHitEffects.cpp contains the effects of a hit.
#include "ui/battle/hud/ScreenEffects.h"

#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"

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

COMPONENT(UILowHealth);
COMPONENT(UIFreeze);
COMPONENT(UINuclear);
