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
// Meteors that fall from the upper left. Every third meteor is aimed at an enemy.
class AbilityMeteorite : public RepeatingAbility {
public:
    const Template *meteorite = nullptr, *iceMeteorite = nullptr;
    float meteoriteDropInterval = .5f;
    FIELDS(meteorite, iceMeteorite, meteoriteDropInterval)

private:
    enum Branch { Icy, Larger, More };

    Routine Activate(Evolutions evolutions) override {
        // The last meteor of the ultimate flies this many units per second slower than the others.
        constexpr float ultimateSlowdown = 4;
        auto& config = Tuning();
        auto targets = FindTargetsInRandomOrder(config.RadiusMeteorite);
        int count = Attributes.Number + (evolutions[More] ? config.IncreaseNumberMeteorite : 0);
        const Template& prefab = evolutions[Icy] ? *iceMeteorite : *meteorite;
        for (int i = 0; i < count; i++) {
            Strike strike = MakeNonCriticalStrike(GetDamageWithoutStarBonus());
            strike.Freeze = evolutions[Icy] ? config.TimeMeteorite : 0;
            bool isLarge = evolutions[Ultimate] && i == count - 1;
            Point targetPosition = isLarge ? hero->Position() : ChooseTargetPosition(targets, size_t(i));
            float normalSize = evolutions[Larger] ? config.SizeMeteorite : 1;
            float size = GetSize(isLarge ? config.SizeOfUltimateMeteorite : normalSize);
            Rect visibleArea = Camera::GetCurrent()->GetVisibleArea();
            Point upperLeft{visibleArea.X - .5f, visibleArea.MaxY() + .5f};
            Charge& meteor = Charge::Spawn(prefab, upperLeft, strike, size);
            if (evolutions[Ultimate])
                meteor.LeaveFireAfterExplosion(strike.Damage.Value * config.PerDmgFlameMeteorite, size,
                                               GetDuration(config.DestroyTimeFlameMeteorite));
            meteor.FlyTo(targetPosition, isLarge ? config.SpeedMeteorite - ultimateSlowdown : config.SpeedMeteorite);
            co_await Seconds(meteoriteDropInterval);
            droppedCount++;
        }
    }

    Point ChooseTargetPosition(const std::vector<Ref<Collider>>& targets, size_t index) const {
        if (BattleRules::GetCurrent().AimsAllMeteors && !targets.empty() && targets[0])
            return targets[0]->Owner().WorldPosition();
        constexpr int aimedInterval = 3;
        float radius = Tuning().RadiusMeteorite;
        if (droppedCount % aimedInterval != 0)
            return hero->Position() + GetRandomDirection() * (radius * std::sqrt(MathExtension::Random(0.f, 1.f)));
        Collider* target = index < targets.size() ? targets[index].Get() : nullptr;
        return target ? target->Owner().WorldPosition() : GetFreePositionAround(hero->Position(), radius);
    }
    int droppedCount = 0;
};
COMPONENT(AbilityMeteorite)
}  // namespace
