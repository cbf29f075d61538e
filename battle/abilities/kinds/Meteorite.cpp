#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/MeteoriteSettings.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Directions.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/base/FieldsOf.h"
#include "engine/view/Camera.h"
#include "framework/Draws.h"

namespace {
// Meteors that fall from the upper left. Every third meteor is aimed at an enemy, and the others fall at random
// positions around the hero. The last meteor of an ultimate is a giant one.
class AbilityMeteorite : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Icy, Larger, More };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(settings.Range());
        const int meteorCount = Attributes.Number + (evolutions[More] ? settings.AdditionalMeteors() : 0);
        for (int i = 0; i < meteorCount; i++) {
            const bool isLast = i == meteorCount - 1;
            // Each meteor has its own target. If there are fewer enemies than meteors, the last ones have none.
            const Ref<Collider> target = size_t(i) < targets.size() ? targets[size_t(i)] : nullptr;
            if (evolutions[Ultimate] && isLast) DropGiantMeteor(evolutions);
            else if (AimsAllMeteors(targets)) DropNormalMeteor(targets[0]->Owner().WorldPosition(), evolutions);
            else DropNormalMeteor(ChooseLandingPosition(target), evolutions);
            co_await Seconds(settings.Interval());
            totalMeteorCount++;
        }
    }

    // In some battles, all meteors are aimed at the first target for as long as it exists.
    static bool AimsAllMeteors(const std::vector<Ref<Collider>>& targets) {
        return BattleRules::GetCurrent().AimsAllMeteors && !targets.empty() && targets[0];
    }

    Point ChooseLandingPosition(const Collider* target) const {
        constexpr int aimedMeteorInterval = 3;
        const bool isAimed = totalMeteorCount % aimedMeteorInterval == 0;
        if (!isAimed) return GetRandomPositionNearHero();
        return target ? target->Owner().WorldPosition() : GetFreePositionAround(hero->Position(), settings.Range());
    }

    // Returns a uniformly distributed position in the circle around the hero.
    Point GetRandomPositionNearHero() const {
        const Direction direction = GetRandomDirection();
        const float distance = settings.Range() * std::sqrt(MathExtension::Random(0.f, 1.f));
        return hero->Position() + direction * distance;
    }

    void DropNormalMeteor(Point landingPosition, const Evolutions& evolutions) const {
        const float size = GetSize(evolutions[Larger] ? settings.LargeSize() : 1);
        DropMeteor(landingPosition, size, settings.Speed(), evolutions);
    }

    // Drops a meteor onto the hero's position. It looks heavier because it is slower than the others.
    void DropGiantMeteor(const Evolutions& evolutions) const {
        constexpr float speedDifference = 4;
        DropMeteor(hero->Position(), GetSize(settings.GiantSize()), settings.Speed() - speedDifference, evolutions);
    }

    void DropMeteor(Point landingPosition, float size, float speed, const Evolutions& evolutions) const {
        constexpr Vec offsetFromScreen{-.5f, .5f};
        const Rect visibleArea = Camera::GetCurrent()->GetVisibleArea();
        const Point upperLeftCorner{visibleArea.X, visibleArea.MaxY()};
        Strike strike = MakeNonCriticalStrike(GetAbilityDamage());
        strike.Freeze = evolutions[Icy] ? settings.FreezeDuration() : 0;
        const Template& meteorTemplate = evolutions[Icy] ? settings.IcyMeteor() : settings.NormalMeteor();
        Charge& meteor = Charge::Spawn(meteorTemplate, upperLeftCorner + offsetFromScreen, strike, size);
        if (evolutions[Ultimate]) {
            const float fireDamage = strike.Damage.Value * settings.FireDamageFactor();
            meteor.LeaveFireAfterExplosion(fireDamage, size, GetDuration(settings.FireDuration()));
        }
        meteor.FlyTo(landingPosition, speed);
    }

    MeteoriteSettings settings;
    int totalMeteorCount = 0;  // meteors of all activations
};
COMPONENT(AbilityMeteorite);
}  // namespace
