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
    // The ultimate decoy and the blades that circle it.
    int numberKnifeUltimate = 5;
    float dmgMulKnifeUltimate = .5f, knifeUltimateSpeed = 2;
    float sizeKnifeUltimate = 2;        // distance between the decoy and the blades
    float sizeSubjutsuUltimate = 1.2f;  // scale of the decoy
    FIELDS(subtitutePrb, subtituteUltimate, numberKnifeUltimate, dmgMulKnifeUltimate, knifeUltimateSpeed,
           sizeKnifeUltimate, sizeSubjutsuUltimate)

private:
    using Decoy = Substitute;
    using BladeRing = RotatingRing;

    Routine Activate(Evolutions evolutions) override {
        constexpr double secondDecoyDelay = .5;  // seconds
        SpawnDecoy(hero->Position(), evolutions);
        if (evolutions[Decoy::Twin]) {
            co_await Seconds(secondDecoyDelay);
            SpawnDecoy(GetFreePositionAround(hero->Position(), Tuning().RadiusSubjutsu), evolutions);
        }
        hero->StartImmunityWithoutBlinking(Tuning().ExitInvisible);
    }

    void SpawnDecoy(Point position, const Evolutions& evolutions) {
        const Template& decoyPrefab = evolutions[Ultimate] ? *subtituteUltimate : *subtitutePrb;
        Decoy& decoy = *Pool::Spawn<Decoy>(decoyPrefab, World::GetScene());
        decoy.Owner().SetWorldPosition(position);
        decoy.ActivateAsDecoyOf(*hero, Attributes, evolutions);
        Sound::Play("throw", Owner());
        if (evolutions[Ultimate]) EnlargeAndArm(decoy);
    }

    // Enlarges the decoy. Adds blades that rotate around the decoy and damage enemies.
    void EnlargeAndArm(Decoy& decoy) {
        decoy.Owner().Scale = Vec{1, 1} * sizeSubjutsuUltimate;
        BladeRing& blades = *decoy.knife;
        blades.SetRadius(sizeKnifeUltimate / sizeSubjutsuUltimate);  // the blades are scaled together with the decoy
        blades.Speed = -knifeUltimateSpeed;
        blades.SetAttackerAndStrike(*hero, [this] { return MakeStrike(GetFullDamage() * dmgMulKnifeUltimate); });
        blades.SetPartCount(numberKnifeUltimate);
    }
};
COMPONENT(AbilitySubJutsu);
}  // namespace
