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
        CreateSubtitute(hero->Position(), evolutions);
        if (evolutions[Substitute::Twin]) {
            co_await Seconds(.5);
            CreateSubtitute(GetFreePositionAround(hero->Position(), Tuning().RadiusSubjutsu), evolutions);
        }
        constexpr bool blink = false;
        hero->StartImmunity(Tuning().ExitInvisible, blink);
    }

    void CreateSubtitute(Point position, const Evolutions& evolutions) {
        const Template& prefab = evolutions[Ultimate] ? *subtituteUltimate : *subtitutePrb;
        auto& decoy = *Pool::Spawn<Substitute>(prefab, World::GetScene());
        decoy.Owner().SetWorldPosition(position);
        decoy.Set(*hero, Attributes, evolutions);
        Sound::Play("throw", Owner());
        if (!evolutions[Ultimate]) return;
        decoy.Owner().Scale = Vec{1, 1} * sizeSubjutsuUltimate;
        float radius = sizeKnifeUltimate / sizeSubjutsuUltimate;  // the ring is scaled together with the decoy
        Knife& ring = *decoy.knife;
        ring.radius = ring.radiusVisual = radius;
        ring.Speed = -knifeUltimateSpeed;
        ring.Set(*hero, [this] { return MakeStrike(GetBaseDmg() * dmgMulKnifeUltimate); });
        ring.SetNet(numberKnifeUltimate);
    }
};
COMPONENT(AbilitySubJutsu)
}  // namespace
