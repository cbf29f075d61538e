#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/BrunoSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"

namespace {
// Ability of Bruno Pine (hero 7): a series of fir trees that damage enemies in flight and explode on landing. Trees of
// the ultimate also scatter needles.
class BrunoAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Icy, More, Fiery };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    // Throws all trees in the direction that the target has now, and does not wait for them.
    Routine Activate(Evolutions evolutions) override {
        if (const Collider* target = FindRandomTarget()) {
            const Direction direction(target->Owner().WorldPosition() - hero->Position());
            RunAbilityRoutine(ThrowTrees(direction, evolutions));
        }
        co_return;
    }

    // Chooses one of the first five enemies in range at random. Returns nullptr if there is none.
    Collider* FindRandomTarget() const {
        constexpr size_t maxCandidates = 5;
        std::vector<Ref<Collider>> candidates = FindTargetsInRadius(settings.TargetSearchRadius());
        if (candidates.size() > maxCandidates) candidates.resize(maxCandidates);
        return candidates.empty() ? nullptr : MathExtension::Random(candidates).Get();
    }

    // The trees always fly the same distance, so they usually land behind the target.
    Routine ThrowTrees(Direction direction, Evolutions evolutions) {
        const Vec flight = direction * (settings.FlightSpeed() * settings.FlightDuration());
        const int treeCount = Attributes.Number + (evolutions[More] ? settings.AdditionalTrees() : 0);
        for (int i = 0; i < treeCount; i++) {
            ThrowTree(GetProjectileOrigin() + flight, evolutions);
            Sound::Play("throw", Owner());
            co_await Seconds(settings.ThrowInterval());
        }
    }

    void ThrowTree(Point landingPosition, const Evolutions& evolutions) {
        const Template& treeTemplate = evolutions[Icy] ? settings.FreezingTree() : settings.NormalTree();
        const float size = GetSize(evolutions[Ultimate] ? settings.UltimateTreeSize() : 1);
        Charge& tree = Charge::Spawn(treeTemplate, GetProjectileOrigin(), CreateExplosionStrike(evolutions), size);
        DamageTargetsInFlight(tree);
        if (evolutions[Fiery]) LeaveFireAfterExplosion(tree);
        if (evolutions[Ultimate]) tree.OnExploded.Connect(*this, &BrunoAbility::ScatterNeedles);
        tree.FlyTo(landingPosition, settings.FlightSpeed());
    }

    Strike CreateExplosionStrike(const Evolutions& evolutions) const {
        Strike strike = MakeNonCriticalStrike(GetFullDamage() * settings.ExplosionDamageFactor());
        strike.Freeze = evolutions[Icy] ? settings.FreezeDuration() : 0;
        return strike;
    }

    // A Charge only damages by its explosion. So the template of a tree has a child object with a Bullet, which damages
    // everything that the flying tree touches.
    void DamageTargetsInFlight(Charge& tree) const {
        tree.Owner().FindComponentInChildren<Bullet>()->Set(MakeStrike(GetFullDamage()), Bullet::UnlimitedHits);
    }

    void LeaveFireAfterExplosion(Charge& tree) const {
        const float fireDamage = GetFullDamage() * settings.FireDamageFactor();
        tree.LeaveFireAfterExplosion(fireDamage, /*size=*/1, settings.FireDuration());
    }

    void ScatterNeedles(const Point& position) {
        const float angleStep = 360.f / float(settings.NeedleCount());
        for (int i = 0; i < settings.NeedleCount(); i++) {
            const Strike strike = MakeStrike(GetFullDamage() * settings.NeedleDamageFactor());
            Bullet& needle = Bullet::Spawn(settings.Needle(), position, strike, /*maxHits=*/1);
            needle.Fly(angleStep * float(i), settings.FlightSpeed());
        }
    }

    BrunoSettings settings;
};
using HeroSantaClausAbility = BrunoAbility;  // the name in template files
COMPONENT(HeroSantaClausAbility);
}  // namespace
