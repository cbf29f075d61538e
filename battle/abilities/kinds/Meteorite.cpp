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
// Meteors that fall from the upper left. Most of them fall near the hero, and every third meteor is aimed at an enemy.
class AbilityMeteorite : public RepeatingAbility {
public:
    const Template *meteorite = nullptr, *iceMeteorite = nullptr;
    float meteoriteDropInterval = .5f;  // seconds
    FIELDS(meteorite, iceMeteorite, meteoriteDropInterval)

private:
    enum Branch { Icy, Larger, More };

    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(Tuning().RadiusMeteorite);
        const int meteorCount = Attributes.Number + (evolutions[More] ? Tuning().IncreaseNumberMeteorite : 0);
        for (int i = 0; i < meteorCount; i++) {
            const bool isFinalMeteorOfUltimate = evolutions[Ultimate] && i == meteorCount - 1;
            if (isFinalMeteorOfUltimate) DropGiantMeteor(evolutions);
            else DropNormalMeteor(ChooseTargetPosition(targets, size_t(i)), evolutions);
            co_await Seconds(meteoriteDropInterval);
            totalMeteorCount++;
        }
    }

    void DropNormalMeteor(Point targetPosition, const Evolutions& evolutions) const {
        const float size = GetSize(evolutions[Larger] ? Tuning().SizeMeteorite : 1);
        DropMeteor(targetPosition, size, Tuning().SpeedMeteorite, evolutions);
    }

    // Drops a meteor onto the hero's position. It looks heavier because it is slower than the others.
    void DropGiantMeteor(const Evolutions& evolutions) const {
        constexpr float speedDifference = 4;
        const float size = GetSize(Tuning().SizeOfUltimateMeteorite);
        DropMeteor(hero->Position(), size, Tuning().SpeedMeteorite - speedDifference, evolutions);
    }

    void DropMeteor(Point targetPosition, float size, float speed, const Evolutions& evolutions) const {
        constexpr Vec offsetFromScreen{-.5f, .5f};
        const Rect visibleArea = Camera::GetCurrent()->GetVisibleArea();
        const Point upperLeftCorner{visibleArea.X, visibleArea.MaxY()};
        Strike strike = MakeNonCriticalStrike(GetAbilityDamage());
        strike.Freeze = evolutions[Icy] ? Tuning().TimeMeteorite : 0;
        const Template& prefab = evolutions[Icy] ? *iceMeteorite : *meteorite;
        Charge& meteor = Charge::Spawn(prefab, upperLeftCorner + offsetFromScreen, strike, size);
        if (evolutions[Ultimate])
            meteor.LeaveFireAfterExplosion(strike.Damage.Value * Tuning().PerDmgFlameMeteorite, size,
                                           GetDuration(Tuning().DestroyTimeFlameMeteorite));
        meteor.FlyTo(targetPosition, speed);
    }

    Point ChooseTargetPosition(const std::vector<Ref<Collider>>& targets, size_t meteorIndex) const {
        const bool aimsAtFirstTarget = BattleRules::GetCurrent().AimsAllMeteors && !targets.empty() && targets[0];
        if (aimsAtFirstTarget) return targets[0]->Owner().WorldPosition();
        constexpr int aimedMeteorInterval = 3;
        const bool isAimed = totalMeteorCount % aimedMeteorInterval == 0;
        return isAimed ? GetPositionOfTarget(targets, meteorIndex) : GetRandomPositionNearHero();
    }

    // Each meteor of an activation has its own target, so late meteors only have one if there are many enemies. Returns
    // a random position at the edge of the range if the target does not exist or has been removed.
    Point GetPositionOfTarget(const std::vector<Ref<Collider>>& targets, size_t meteorIndex) const {
        const Collider* target = meteorIndex < targets.size() ? targets[meteorIndex].Get() : nullptr;
        return target ? target->Owner().WorldPosition()
                      : GetFreePositionAround(hero->Position(), Tuning().RadiusMeteorite);
    }

    // Returns a uniformly distributed position in the circle around the hero.
    Point GetRandomPositionNearHero() const {
        const Direction direction = GetRandomDirection();
        const float distance = Tuning().RadiusMeteorite * std::sqrt(MathExtension::Random(0.f, 1.f));
        return hero->Position() + direction * distance;
    }

    int totalMeteorCount = 0;  // meteors of all activations
};
COMPONENT(AbilityMeteorite);
}  // namespace
