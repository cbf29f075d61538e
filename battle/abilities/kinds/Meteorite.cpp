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
// positions around the hero. The last meteor of an ultimate is a giant one, which falls onto the hero's position.
class AbilityMeteorite : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Icy, Larger, More };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargetsInRandomOrder(settings.Range());
        const int meteorCount = Attributes.Number + (evolutions[More] ? settings.AdditionalMeteors() : 0);
        for (int i = 0; i < meteorCount; i++) {
            const bool isGiant = evolutions[Ultimate] && i == meteorCount - 1;
            if (isGiant) DropGiantMeteor(evolutions);
            else DropNormalMeteor(ChooseLandingPosition(targets, size_t(i)), evolutions);
            co_await Seconds(settings.Interval());
            meteorsInBattle++;
        }
    }

    // Every third meteor of the battle is aimed. In some modes, all meteors fall onto the same enemy.
    // `indexInActivation` is 0 for the first meteor of each activation.
    Point ChooseLandingPosition(const std::vector<Ref<Collider>>& targets, size_t indexInActivation) const {
        constexpr int aimedMeteorInterval = 3;
        const Collider* commonTarget = targets.empty() ? nullptr : targets.front().Get();
        if (BattleRules::GetCurrent().AimsAllMeteors && commonTarget) return commonTarget->Owner().WorldPosition();
        const bool isAimed = meteorsInBattle % aimedMeteorInterval == 0;
        return isAimed ? ChooseAimedPosition(targets, indexInActivation) : GetRandomPositionNearHero();
    }

    // The first meteor of an activation can only aim at the first enemy, the second at the second, and so on. So they
    // never fall onto the same enemy. If there are too few enemies, an aimed meteor falls onto free ground.
    Point ChooseAimedPosition(const std::vector<Ref<Collider>>& targets, size_t indexInActivation) const {
        const Collider* target = indexInActivation < targets.size() ? targets[indexInActivation].Get() : nullptr;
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

    void DropGiantMeteor(const Evolutions& evolutions) const {
        DropMeteor(hero->Position(), GetSize(settings.GiantSize()), settings.GiantSpeed(), evolutions);
    }

    void DropMeteor(Point landingPosition, float size, float speed, const Evolutions& evolutions) const {
        constexpr Vec offsetFromScreen{-.5f, .5f};
        const Rect visibleArea = Camera::GetCurrent()->GetVisibleArea();
        const Point upperLeftCorner{visibleArea.X, visibleArea.MaxY()};
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts());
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
    int meteorsInBattle = 0;  // in all activations
};
COMPONENT(AbilityMeteorite);
}  // namespace
