// Meteors that fall from the upper left. Every third meteor is aimed at an enemy.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Directions.h"
#include "battle/fight/RandomPositions.h"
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

    Routine Activate(Evolutions evolutions) override {
        constexpr float slower = 4;  // units per second; the last meteor of the ultimate is slower
        auto& t = Tuning();
        auto targets = FindShuffledTargets(t.RadiusMeteorite);
        int number = Attributes.Number + (evolutions[More] ? t.IncreaseNumberMeteorite : 0);
        for (int i = 0; i < number; i++, dropped++) {
            Strike strike = MakeNonCriticalStrike(GetSkillDmg());
            strike.Freeze = evolutions[Icy] ? t.TimeMeteorite : 0;
            bool isGreat = evolutions[Ultimate] && i == number - 1;
            Point aim = isGreat ? hero->Position() : Aim(targets, size_t(i));
            float usual = evolutions[Larger] ? t.SizeMeteorite : 1;
            float size = GetSize(isGreat ? t.SizeOfUltimateMeteorite : usual);
            Rect seen = Camera::S()->GetVisibleArea();
            Point corner{seen.X - .5f, seen.MaxY() + .5f};  // the upper left corner
            Charge& stone = Charge::Spawn(evolutions[Icy] ? *iceMeteorite : *meteorite, corner, strike, size);
            if (evolutions[Ultimate])
                stone.LeaveFire(strike.Damage.Value * t.PerDmgFlameMeteorite, size,
                                GetDuration(t.DestroyTimeFlameMeteorite));
            stone.FlyTo(aim, isGreat ? t.SpeedMeteorite - slower : t.SpeedMeteorite);
            co_await Seconds(meteoriteDropInterval);
        }
    }

    Point Aim(const std::vector<Ref<Collider>>& targets, size_t i) const {
        if (BattleRules::S().AimsAllMeteors && !targets.empty() && targets[0])
            return targets[0]->Owner().WorldPosition();
        constexpr int oneAimedIn = 3;
        float radius = Tuning().RadiusMeteorite;
        if (dropped % oneAimedIn != 0)
            return hero->Position() + GetRandomDirection() * (radius * std::sqrt(MathExtension::Random(0.f, 1.f)));
        Collider* target = i < targets.size() ? targets[i].Get() : nullptr;
        return target ? target->Owner().WorldPosition() : GetFreePositionAround(hero->Position(), radius);
    }
    int dropped = 0;
};
COMPONENT(AbilityMeteorite)
}  // namespace
