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
    minorDamage += hit.Damage.RealDmg / hit.Target.MaxHp;
    if (hit.Target.IsMinorHit(hit.Damage) && minorDamage < Hero::MinorHitFraction) return;
    minorDamage = 0;
    Sound::Play("hurt");
    Run(flashing, FlashScreenBorders());
}

Routine UIRedFlash::FlashScreenBorders() {
    content->SetActive(true);
    co_await Seconds(Tuning().ExitRedFlash);
    content->SetActive(false);
}

void UILowHealth::Update() {
    const Player* player = Player::S();
    float healthFraction = player && !player->IsDead() ? player->Hp / player->MaxHp : 1;
    content->Owner().SetActive(healthFraction < Below);
    if (healthFraction >= Below) return;
    pulse += Time::Delta() * Lerp(1.4f, .65f, healthFraction / Below);
    if (pulse >= 1) {
        pulse -= 1;
        Sound::Play("heart");
    }
    constexpr float wholeCycle = 6.2832f;
    content->Alpha = .55f + .35f * std::cos(wholeCycle * pulse);
}

void UIFreeze::Update() { content->SetActive(Factory::GetCurrent() && Factory::GetCurrent()->AreEnemiesFrozen()); }

void UINuclear::OnWake() {
    content->SetActive(false);
    Listen(On::StartNuclear, &UINuclear::OnNuclearExplosion);
}

void UINuclear::OnNuclearExplosion() {
    StopTweens(*content);  // otherwise, the end of the previous animation would hide the new one
    content->SetActive(true);
    Animate(*content, {.Seconds = fxLiveTime}, [this](float t) {
        content->GetComponent<Box>()->Alpha = 1 - t;
    }).OnComplete([this] { content->SetActive(false); });
}

COMPONENT(UIRedFlash)
COMPONENT(UILowHealth)
COMPONENT(UIFreeze)
COMPONENT(UINuclear)
