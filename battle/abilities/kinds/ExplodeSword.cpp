#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Sword.h"
#include "battle/fight/Directions.h"
#include "save/Tuning.h"

namespace {
// Shoots swords from the hero in all directions.
class AbilityExplodeSword : public RepeatingAbility {
public:
    const Template *sword = nullptr, *swordSupreme = nullptr;
    float swordDuration = 2;
    float radius = 2.5f;  // distance from the hero at which the swords start
    float flameDmgMul = 1;
    FIELDS(sword, swordSupreme, swordDuration, radius, flameDmgMul)

private:
    enum Branch { Icy, Fiery, Larger };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        const int ultimateSwordCount = Tuning().ExplodeSword_SwordExtraSupreme;  // additional swords
        const int swordCount = Attributes.Number + (evolutions[Ultimate] ? ultimateSwordCount : 0);
        for (int i = 0; i < swordCount; i++) LaunchSword(GetEvenlySpacedDirection(i, swordCount), evolutions);
        co_return;
    }

    void LaunchSword(Direction direction, const Evolutions& evolutions) const {
        const Template& prefab = evolutions[Ultimate] ? *swordSupreme : *sword;
        Sword& newSword = Sword::Spawn(prefab, GetSize(evolutions[Larger] ? Tuning().SizeExplodeElvolve : 1));
        newSword.Owner().Rotation = direction.AngleDegrees();
        newSword.LaunchWithoutTarget(CreateSwordStrike(evolutions), GetStartOffset(direction),
                                     GetFlightParams(evolutions));
    }

    // Returns the start position relative to the hero. All swords start on a circle.
    Vec GetStartOffset(Direction direction) const {
        constexpr Vec circleCenter{0, .37f};  // relative to the hero
        return circleCenter + direction * radius;
    }

    Strike CreateSwordStrike(const Evolutions& evolutions) const {
        constexpr float freezeDuration = 1;  // seconds, without bonuses
        Strike strike = MakeStrike(GetFullDamage());
        strike.Freeze = evolutions[Icy] ? GetDuration(freezeDuration) : 0;
        return strike;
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
