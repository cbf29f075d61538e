// Rockets fly at those near the hero and burst where they land.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class AbilityRocket : public AbilityCycle {
public:
    const Template *straightRocket = nullptr, *straightRocketEl = nullptr, *straightRocket1 = nullptr;
    float moveSpeed = 10, sizeEvo2 = 1.25f;
    int moreWhenEvolved = 5;
    FIELDS(straightRocket, straightRocketEl, straightRocket1, moveSpeed, sizeEvo2, moreWhenEvolved)

private:
    enum Branch { More, Burning, Larger };

    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        float radius = t.RadiusRocket * (has[More] ? t.PerRadiusRocket : 1);
        auto targets = Targets(radius);
        for (int i = 0; i < Attributes.Number + (has[More] ? moreWhenEvolved : 0); i++) {
            Collider* target = size_t(i) < targets.size() ? MathExtension::Random(targets).Get() : nullptr;
            Point aim = target ? target->Owner().WorldPosition() : FreePlaceAround(hero->Position(), radius);
            Strike strike = StrikeOf(SkillDmg());
            strike.Burn = has[Burning];
            if (Attributes.FixCritRate >= 0) strike.Damage.RateCrit = Attributes.FixCritRate;
            Charge& rocket = Charge::Load(LookOf(has), Muzzle(), strike, GetSize(has[Larger] ? sizeEvo2 : 1));
            if (has[Ultimate])
                rocket.Burning(strike.Damage.Value * t.Rocket_FlameDamageMul, GetSize(sizeEvo2),
                               GetDuration(t.Rocket_FlameDestroyTime));
            rocket.FlyTo(aim, moveSpeed);
            Sound::Play("SFX/Phóng tên lửa", Owner());
            co_await Seconds(t.DelayRocket);
        }
    }

    const Template& LookOf(const Evolutions& has) const {
        if (has[Ultimate]) return *straightRocket1;
        return has[Larger] ? *straightRocketEl : *straightRocket;
    }
};
COMPONENT(AbilityRocket)
}  // namespace
