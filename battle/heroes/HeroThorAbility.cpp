#include <set>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/ContactTracker.h"
#include "battle/fight/Repetition.h"
#include "battle/fight/StrikingAttack.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of Volta (hero 1, working title Thor): rings of lightning around the hero. A ring damages enemies that it
// touches, but not those inside of it.
class HeroThorAbility : public RepeatingAbility {
public:
    const Template* bulletPrefab1 = nullptr;             // large ring
    const Template* bulletPrefab2 = nullptr;             // large ring with the branch `Growing`
    const Template* bulletPrefab3 = nullptr;             // small ring
    const Template* bulletPrefab4 = nullptr;             // small ring with the branch `Growing`
    const Template* bulletPrefabUltimateBig = nullptr;   // large ring of the ultimate
    const Template* bulletPrefab4UltimateRed = nullptr;  // large ring of the ultimate with the branch `Growing`
    const Template* lightingUltimate = nullptr;
    float rateThunderUltimate = 50;  // chance of lightning for each enemy that the ultimate's ring hits, in percent
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefab3, bulletPrefab4, bulletPrefabUltimateBig,
           bulletPrefab4UltimateRed, lightingUltimate, rateThunderUltimate)

private:
    enum Branch { Growing, Larger, SecondRing };
    using TargetSet = std::set<const Collider*>;

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    struct RingParams {
        const Template* Prefab;
        float Radius, Width;
    };

    Routine Activate(Evolutions evolutions) override {
        constexpr float largeWidth = 1, smallWidth = .35f;
        const float radius =
            Tuning().ThorLightingRingBigSize * (evolutions[Larger] ? Tuning().ThorLightingRingSizeMul : 1);
        Sound::Play("storm", Owner());
        RunUntilHeroDies(RunRing({GetLargeRing(evolutions), radius, largeWidth}, evolutions));
        if (evolutions[SecondRing])
            RunUntilHeroDies(RunRing({GetSmallRing(evolutions), radius / 2, smallWidth}, evolutions));
        co_return;
    }

    const Template* GetLargeRing(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return evolutions[Growing] ? bulletPrefab4UltimateRed : bulletPrefabUltimateBig;
        return evolutions[Growing] ? bulletPrefab2 : bulletPrefab1;
    }
    const Template* GetSmallRing(const Evolutions& evolutions) const {
        return evolutions[Growing] ? bulletPrefab4 : bulletPrefab3;
    }

    // Keeps a ring around the hero until the ring expires. The ring hits its targets at regular intervals, and new
    // targets as soon as it touches them.
    Routine RunRing(RingParams params, Evolutions evolutions) {
        Object& ring = Pool::Spawn(*params.Prefab, World::GetScene());
        ScopedHold ringHold = Pool::KeepSpawned(ring);
        ShowAttacker(ring, hero);
        const Strike initialStrike = MakeStrike(GetBaseDmg());
        const float duration = GetDuration(Attributes.Duration);
        const float titanSize = GetSizeFactorInTitanForm();  // stays the same for the lifetime of the ring
        Repetition regularHit(Tuning().ThorDealDamageInterval), pulse(Tuning().ThorUltimateOneSessionLoop);
        ContactTracker contacts;
        TargetSet lightningTargets;  // in the current pulse
        for (float age = 0; age < duration; age += Time::Delta()) {
            if (regularHit.StartNextIfDue(age)) contacts.Clear();
            if (pulse.StartNextIfDue(age)) lightningTargets.clear();
            const float growth = evolutions[Growing] ? age / duration : 0;
            const float innerRadius = GetRadius(params, growth, evolutions) - params.Width;
            const float outerRadius = GetRadius(params, growth, evolutions) * titanSize * GetPulseSize(age, evolutions);
            PlaceAroundHero(ring, outerRadius);
            Strike strike = initialStrike;
            strike.Damage.Value *= Lerp(1, Tuning().ThorDmgOverTimeMul, growth);
            for (Collider* target :
                 contacts.FindNewContacts(FindTargetsOnRing(ring.WorldPosition(), innerRadius, outerRadius))) {
                if (!target->IsActive()) continue;
                const StrikingAttackScope attack(ring);
                strike.ApplyTo(*target, ring.WorldPosition());
                if (evolutions[Ultimate]) StrikeWithLightning(*target, lightningTargets);
            }
            co_await NextStep();
        }
    }

    // Returns the radius without the titan form and without the pulses of the ultimate. Both only extend the ring
    // outwards. Rings of the ultimate pulse instead of growing.
    static float GetRadius(const RingParams& params, float growth, const Evolutions& evolutions) {
        return params.Radius * (evolutions[Ultimate] ? 1 : Lerp(1, Tuning().ThorSizeOverTimeMul, growth));
    }

    void PlaceAroundHero(Object& ring, float radius) const {
        constexpr float centerHeight = .3f;  // height of the ring's center above the hero's position
        ring.SetWorldPosition(hero->Position() + Vec{0, centerHeight});
        ring.Scale = {radius, radius};
    }

    // Returns the size factor of a ring, which grows and shrinks periodically with the ultimate.
    static float GetPulseSize(float age, const Evolutions& evolutions) {
        if (!evolutions[Ultimate]) return 1;
        const float elapsedPulseShare = std::fmod(age / Tuning().ThorUltimateOneSessionLoop, 1.f);
        const float phase = elapsedPulseShare * 2;  // 0 to 1 = grows, 1 to 2 = shrinks
        const float growth = phase < 1 ? phase : 2 - phase;
        const float branchFactor = evolutions[Larger] ? Tuning().ThorLightingRingSizeMul : 1;
        return Lerp(1, Tuning().ThorUltimateMaxSizeScaleMul * branchFactor, growth);
    }

    // Returns the targets between the inner and the outer radius.
    std::vector<Collider*> FindTargetsOnRing(Point center, float innerRadius, float outerRadius) const {
        constexpr Vec chestOffset{0, .25f};  // relative to a target's position
        auto targets = FindAttackTargets(Shape::MakeCircle(center, outerRadius), hero);
        std::erase_if(targets, [&](Collider* target) {
            return Distance(target->Owner().WorldPosition() + chestOffset, center) < innerRadius;
        });
        return targets;
    }

    // Decides at random whether lightning strikes the target. Lightning strikes each target at most once per pulse.
    void StrikeWithLightning(const Collider& target, TargetSet& lightningTargets) const {
        const bool isChosen = MathExtension::RollChance(rateThunderUltimate / 100);
        if (!isChosen || lightningTargets.contains(&target)) return;
        lightningTargets.insert(&target);
        Sound::Play("lightning", Owner());
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * Tuning().ThorUltimateDmgMul);
        SpawnBlast(*lightingUltimate, target.Owner().WorldPosition(), strike);
    }
};
COMPONENT(HeroThorAbility);
}  // namespace
