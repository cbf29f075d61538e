#include <set>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/ContactTracker.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of Volta (hero 1): rings of lightning around the hero that damage enemies on the ring, but not inside of it.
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

    Routine Activate(Evolutions evolutions) override {
        constexpr float largeWidth = 1, smallWidth = .35f;
        float radius = Tuning().ThorLightingRingBigSize;
        Sound::Play("storm", Owner());
        RunUntilHeroDies(RunRing(GetLargeRing(evolutions), radius, largeWidth, evolutions));
        if (evolutions[SecondRing])
            RunUntilHeroDies(RunRing(GetSmallRing(evolutions), radius / 2, smallWidth, evolutions));
        co_return;
    }

    const Template* GetLargeRing(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return evolutions[Growing] ? bulletPrefab4UltimateRed : bulletPrefabUltimateBig;
        return evolutions[Growing] ? bulletPrefab2 : bulletPrefab1;
    }
    const Template* GetSmallRing(const Evolutions& evolutions) const {
        return evolutions[Growing] ? bulletPrefab4 : bulletPrefab3;
    }

    // Keeps a ring around the hero until the ring expires. The ring hits enemies between its inner and its outer
    // radius. The titan form and the pulses of the ultimate only increase the outer radius.
    Routine RunRing(const Template* prefab, float baseRadius, float width, Evolutions evolutions) {
        const GameConfig& config = Tuning();
        Object& ring = Pool::Spawn(*prefab, World::GetScene());
        ScopedHold ringHold = Pool::KeepSpawned(ring);
        ShowAttacker(ring, hero);
        Strike strike = MakeStrike(GetBaseDmg());
        const float baseDamage = strike.Damage.Value;
        const float duration = GetDuration(Attributes.Duration);
        const float titanSize = GetSizeFactorInTitanForm();  // stays the same for the lifetime of the ring
        const float startRadius = evolutions[Larger] ? baseRadius * config.ThorLightingRingSizeMul : baseRadius;
        TargetSet lightningTargets;  // targets of lightning in the current pulse
        ContactTracker contacts;     // finds new targets between two regular hits
        float nextHitAge = 0;        // age of the ring at the next regular hit, in seconds
        float startedPulses = 1;
        for (float age = 0; age < duration; age += Time::Delta()) {
            float growth = evolutions[Growing] ? age / duration : 0;
            float radius = startRadius * Lerp(1, config.ThorSizeOverTimeMul, evolutions[Ultimate] ? 0 : growth);
            float pulseFactor = evolutions[Ultimate] ? GetPulseSize(age, evolutions) : 1;
            float outerRadius = radius * titanSize * pulseFactor;
            PlaceAroundHero(ring, outerRadius);
            if (age >= startedPulses * config.ThorUltimateOneSessionLoop) {
                startedPulses++;
                lightningTargets.clear();
            }
            if (age >= nextHitAge) {
                nextHitAge += config.ThorDealDamageInterval;
                contacts.Clear();
            }
            strike.Damage.Value = baseDamage * Lerp(1, config.ThorDmgOverTimeMul, growth);
            auto targetsOnRing = FindTargetsOnRing(ring.WorldPosition(), radius - width, outerRadius);
            for (Collider* target : contacts.FindNewContacts(std::move(targetsOnRing))) {
                if (!target->IsActive()) continue;
                strike.ApplyTo(*target, ring.WorldPosition());
                if (evolutions[Ultimate]) StrikeWithLightning(*target, lightningTargets);
            }
            co_await NextStep();
        }
    }

    void PlaceAroundHero(Object& ring, float radius) const {
        constexpr float centerHeight = .3f;  // height of the ring's center above the hero's position
        ring.SetWorldPosition(hero->Position() + Vec{0, centerHeight});
        ring.Scale = {radius, radius};
    }

    // Returns the size factor of the ultimate's ring, which grows and shrinks periodically.
    static float GetPulseSize(float age, const Evolutions& evolutions) {
        const float elapsedPulseShare = std::fmod(age / Tuning().ThorUltimateOneSessionLoop, 1.f);
        const float phase = elapsedPulseShare * 2;  // 0 to 1 = grows, 1 to 2 = shrinks
        const float growth = phase < 1 ? phase : 2 - phase;
        float branchFactor = evolutions[Larger] ? Tuning().ThorLightingRingSizeMul : 1;
        float maxSize = Tuning().ThorUltimateMaxSizeScaleMul * branchFactor;
        return Lerp(1, maxSize, growth);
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

    // Strikes a target with lightning with a certain probability, at most once per pulse.
    void StrikeWithLightning(const Collider& target, TargetSet& lightningTargets) const {
        bool isChosen = MathExtension::RollChance(rateThunderUltimate / 100);
        if (!isChosen || lightningTargets.contains(&target)) return;
        lightningTargets.insert(&target);
        Sound::Play("lightning", Owner());
        Strike strike = MakeNonCriticalStrike(GetBaseDmg() * Tuning().ThorUltimateDmgMul);
        SpawnBlast(*lightingUltimate, target.Owner().WorldPosition(), strike);
    }
};
COMPONENT(HeroThorAbility);
}  // namespace
