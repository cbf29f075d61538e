#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/Substitute.h"
#include "battle/fight/RandomPositions.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// Leaves decoys behind and makes the hero invisible for a moment.
class AbilitySubJutsu : public RepeatingAbility {
public:
    const Template *subtitutePrb = nullptr, *subtituteUltimate = nullptr;
    int numberKnifeUltimate = 5;
    float dmgMulKnifeUltimate = .5f, knifeUltimateSpeed = 2, sizeKnifeUltimate = 2, sizeSubjutsuUltimate = 1.2f;
    FIELDS(subtitutePrb, subtituteUltimate, numberKnifeUltimate, dmgMulKnifeUltimate, knifeUltimateSpeed,
           sizeKnifeUltimate, sizeSubjutsuUltimate)

private:
    Routine Activate(Evolutions evolutions) override {
        constexpr double secondDecoyDelay = .5;  // seconds
        SpawnDecoy(hero->Position(), evolutions);
        if (evolutions[Substitute::Twin]) {
            co_await Seconds(secondDecoyDelay);
            SpawnDecoy(GetFreePositionAround(hero->Position(), Tuning().RadiusSubjutsu), evolutions);
        }
        hero->StartImmunityWithoutBlinking(Tuning().ExitInvisible);
    }

    void SpawnDecoy(Point position, const Evolutions& evolutions) {
        const Template& decoyPrefab = evolutions[Ultimate] ? *subtituteUltimate : *subtitutePrb;
        auto& decoy = *Pool::Spawn<Substitute>(decoyPrefab, World::GetScene());
        decoy.Owner().SetWorldPosition(position);
        decoy.Set(*hero, Attributes, evolutions);
        Sound::Play("throw", Owner());
        if (evolutions[Ultimate]) {
            decoy.Owner().Scale = Vec{1, 1} * sizeSubjutsuUltimate;
            AddRotatingBlades(decoy);
        }
    }

    // Adds blades that rotate around the decoy and damage enemies.
    void AddRotatingBlades(Substitute& decoy) {
        Knife& bladeRing = *decoy.knife;
        const float localRadius =
            sizeKnifeUltimate / sizeSubjutsuUltimate;  // the ring is scaled together with the decoy
        bladeRing.radius = localRadius;
        bladeRing.radiusVisual = localRadius;
        bladeRing.Speed = -knifeUltimateSpeed;
        bladeRing.SetAttack(*hero, [this] { return MakeStrike(GetBaseDmg() * dmgMulKnifeUltimate); });
        bladeRing.SetBladeCount(numberKnifeUltimate);
    }
};
COMPONENT(AbilitySubJutsu);
}  // namespace
