// The inner and the outer ring of knives that rotate around a hero.
#include "battle/attacks/RotatingRing.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

void Hero::SetKnivesVisible(bool visible) {
    SetUpKnifeRing(knifeIn, visible ? NumberInKnife : 0, Tuning().PerDmgInKnife);
    SetUpKnifeRing(knifeOut, visible ? NumberOutKnife : 0, Tuning().PerDmgOutKnife);
}

void Hero::SetUpKnifeRing(RotatingRing* knifeRing, int bladeCount, float damageFactor) {
    if (!knifeRing) return;
    knifeRing->SetAttackerAndStrike(*this, [this, damageFactor] {
        Strike strike{.Agent = ObjectTag::Hero, .Source = this, .Damage = CreateHit()};
        strike.Damage.Value *= damageFactor;
        return strike;
    });
    knifeRing->SetPartCount(bladeCount);
}

void Hero::IncreaseKnifeIn(int addedInnerBlades) {
    NumberInKnife += addedInnerBlades;
    if (knifeIn) knifeIn->SetPartCount(NumberInKnife);
}

void Hero::IncreaseKnifeOut(int addedOuterBlades) {
    NumberOutKnife += addedOuterBlades;
    if (knifeOut) knifeOut->SetPartCount(NumberOutKnife);
}

void Hero::IncreaseSpeedKnife(float addedKnifeSpeed) { RotateSpeed.Base += addedKnifeSpeed; }

void Hero::UpdateKnifeSpeed() {
    for (RotatingRing* ring : {knifeIn, knifeOut})
        if (ring) ring->Speed = RotateSpeed;
}

ScopedHold Hero::ShowScaledKnives(float finalScale) {
    SetKnivesVisible(true);
    SetKnifeScale(finalScale / Size);
    return ScopedHold([hero = Ref<Hero>(this)] {
        if (hero) hero->RestoreNormalKnives();
    });
}

void Hero::SetKnifeScale(float scaleRelativeToHero) {
    if (posKnife) posKnife->Scale = Vec{1, 1} * scaleRelativeToHero;
}

void Hero::RestoreNormalKnives() {
    SetKnifeScale(1);
    SetKnivesVisible(BattleRules::GetCurrent().KnivesAlwaysVisible);
}
