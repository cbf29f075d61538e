// Swords burst out from the hero in a ring.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Sword.h"
#include "battle/fight/Ways.h"
#include "save/Tuning.h"

namespace {
class AbilityExplodeSword : public AbilityCycle {
public:
    const Template *sword = nullptr, *swordSupreme = nullptr;
    float swordDuration = 2, radius = 2.5f, flameDmgMul = 1;
    FIELDS(sword, swordSupreme, swordDuration, radius, flameDmgMul)

private:
    enum Branch { Icy, Fiery, Larger };

    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        Strike strike = StrikeOf(GetBaseDmg());
        strike.Freeze = has[Icy] ? GetDuration(1) : 0;
        Sword::Flight how{.Speed = t.SpeedExplodeSword,
                          .Seconds = GetDuration(has[Ultimate] ? t.ExplodeSword_SwordSupremeTimeExit : swordDuration),
                          .Fire = has[Fiery] ? flameDmgMul : 0,
                          .FireSeconds = GetDuration(1),
                          .Bounces = has[Ultimate]};
        constexpr Vec chest{0, .37f};  // of the hero, whom the ring surrounds
        int number = Attributes.Number + (has[Ultimate] ? t.ExplodeSword_SwordExtraSupreme : 0);
        for (int i = 0; i < number; i++) {
            auto way = WayInRing(i, number);
            auto& blade =
                Sword::Load(has[Ultimate] ? *swordSupreme : *sword, GetSize(has[Larger] ? t.SizeExplodeElvolve : 1));
            blade.Owner().Rotation = way.AngleDegrees();
            blade.Draw(strike, chest + way * radius, {}, how);
        }
        co_return;
    }
};
COMPONENT(AbilityExplodeSword)
}  // namespace
