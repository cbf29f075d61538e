#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Sword.h"
#include "battle/fight/Directions.h"
#include "save/Tuning.h"

namespace {
// Shoots swords from the hero in all directions.
class AbilityExplodeSword : public RepeatingAbility {
public:
    const Template *sword = nullptr, *swordSupreme = nullptr;
    float swordDuration = 2, radius = 2.5f, flameDmgMul = 1;
    FIELDS(sword, swordSupreme, swordDuration, radius, flameDmgMul)

private:
    enum Branch { Icy, Fiery, Larger };

    Routine Activate(Evolutions evolutions) override {
        constexpr Vec ringCenter{0, .37f};   // relative to the hero
        constexpr float freezeDuration = 1;  // seconds, without bonuses
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? GetDuration(freezeDuration) : 0;
        Sword::FlightParams flightParams = GetFlightParams(evolutions);
        const Template& prefab = evolutions[Ultimate] ? *swordSupreme : *sword;
        float swordSize = GetSize(evolutions[Larger] ? Tuning().SizeExplodeElvolve : 1);
        int swordCount = Attributes.Number + (evolutions[Ultimate] ? Tuning().ExplodeSword_SwordExtraSupreme : 0);
        for (int i = 0; i < swordCount; i++) {
            Direction direction = GetEvenlySpacedDirection(i, swordCount);
            Sword& newSword = Sword::Spawn(prefab, swordSize);
            newSword.Owner().Rotation = direction.AngleDegrees();
            newSword.Launch(strike, ringCenter + direction * radius, nullptr, flightParams);
        }
        co_return;
    }

    Sword::FlightParams GetFlightParams(const Evolutions& evolutions) const {
        constexpr float fireDuration = 1;  // seconds, without bonuses
        float flightDuration = evolutions[Ultimate] ? Tuning().ExplodeSword_SwordSupremeTimeExit : swordDuration;
        return {.Speed = Tuning().SpeedExplodeSword,
                .Duration = GetDuration(flightDuration),
                .FireDamageFactor = evolutions[Fiery] ? flameDmgMul : 0,
                .FireDuration = GetDuration(fireDuration),
                .BouncesAtViewEdge = evolutions[Ultimate]};
    }
};
COMPONENT(AbilityExplodeSword);
}  // namespace
