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
        auto& config = Tuning();
        constexpr float freezeDuration = 1, fireDuration = 1;  // seconds, without bonuses
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? GetDuration(freezeDuration) : 0;
        Sword::FlightParams params{
            .Speed = config.SpeedExplodeSword,
            .Duration = GetDuration(evolutions[Ultimate] ? config.ExplodeSword_SwordSupremeTimeExit : swordDuration),
            .FireDamageFactor = evolutions[Fiery] ? flameDmgMul : 0,
            .FireDuration = GetDuration(fireDuration),
            .BouncesAtViewEdge = evolutions[Ultimate]};
        constexpr Vec ringCenter{0, .37f};  // relative to the hero
        int count = Attributes.Number + (evolutions[Ultimate] ? config.ExplodeSword_SwordExtraSupreme : 0);
        const Template& prefab = evolutions[Ultimate] ? *swordSupreme : *sword;
        for (int i = 0; i < count; i++) {
            auto direction = GetEvenlySpacedDirection(i, count);
            auto& blade = Sword::Spawn(prefab, GetSize(evolutions[Larger] ? config.SizeExplodeElvolve : 1));
            blade.Owner().Rotation = direction.AngleDegrees();
            blade.Launch(strike, ringCenter + direction * radius, {}, params);
        }
        co_return;
    }
};
COMPONENT(AbilityExplodeSword)
}  // namespace
