// Meteors come from the corner of the sky, and one in three is aimed.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Places.h"
#include "battle/fight/Ways.h"
#include "battle/fighters/Hero.h"
#include "engine/view/Camera.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class AbilityMeteorite : public AbilityCycle {
public:
    const Template *meteorite = nullptr, *iceMeteorite = nullptr;
    float meteoriteDropInterval = .5f;
    FIELDS(meteorite, iceMeteorite, meteoriteDropInterval)

private:
    enum Branch { Icy, Larger, More };

    Routine Act(Evolutions has) override {
        constexpr float slower = 4;  // units a second: the ultimate's great one
        auto& t = Tuning();
        auto targets = Targets(t.RadiusMeteorite);
        int number = Attributes.Number + (has[More] ? t.IncreaseNumberMeteorite : 0);
        for (int i = 0; i < number; i++, dropped++) {
            Strike strike = PlainStrikeOf(SkillDmg());
            strike.Freeze = has[Icy] ? t.TimeMeteorite : 0;
            bool isGreat = has[Ultimate] && i == number - 1;
            Point aim = isGreat ? hero->Position() : Aim(targets, size_t(i));
            float usual = has[Larger] ? t.SizeMeteorite : 1;
            float size = GetSize(isGreat ? t.SizeOfUltimateMeteorite : usual);
            Rect seen = Camera::S()->GetVisibleArea();
            Point corner{seen.X - .5f, seen.MaxY() + .5f};  // the upper left one
            Charge& stone = Charge::Load(has[Icy] ? *iceMeteorite : *meteorite, corner, strike, size);
            if (has[Ultimate])
                stone.Burning(strike.Damage.Value * t.PerDmgFlameMeteorite, size,
                              GetDuration(t.DestroyTimeFlameMeteorite));
            stone.FlyTo(aim, isGreat ? t.SpeedMeteorite - slower : t.SpeedMeteorite);
            co_await Seconds(meteoriteDropInterval);
        }
    }

    Point Aim(const std::vector<Ref<Collider>>& targets, size_t i) const {
        if (BattleRules::S().MeteorsSeek && !targets.empty() && targets[0]) return targets[0]->Owner().WorldPosition();
        constexpr int oneAimedIn = 3;
        float radius = Tuning().RadiusMeteorite;
        if (dropped % oneAimedIn != 0)
            return hero->Position() + AnyWay() * (radius * std::sqrt(MathExtension::Random(0.f, 1.f)));
        Collider* target = i < targets.size() ? targets[i].Get() : nullptr;
        return target ? target->Owner().WorldPosition() : FreePlaceAround(hero->Position(), radius);
    }
    int dropped = 0;
};
COMPONENT(AbilityMeteorite)
}  // namespace
