#include <set>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/ContactTracker.h"
#include "battle/fight/Repetition.h"
#include "battle/fight/StrikingAttack.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/HeroThorSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"

namespace {
// Ability of Volta (hero 1, working title Thor): rings of lightning around the hero. A ring damages enemies that it
// touches, but not those inside of it. With the branch `Growing`, it becomes larger and stronger until it disappears.
// Rings of the ultimate pulse instead of becoming larger, and lightning strikes some of the enemies that they touch.
class HeroThorAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Growing, Larger, SecondRing };  // improvements that the player can choose
    using TargetSet = std::set<const Collider*>;

    struct RingParams {
        const Template* Prefab;
        float Radius, Width;  // at the start
    };
    // The area that a ring covers at the moment.
    struct RingArea {
        float InnerRadius, OuterRadius;
    };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    Routine Activate(Evolutions evolutions) override {
        constexpr float largeWidth = 1, smallWidth = .35f;
        const float radius = settings.Radius() * (evolutions[Larger] ? settings.LargerFactor() : 1);
        const Template& largeRing =
            evolutions[Ultimate] ? settings.UltimateRing(evolutions[Growing]) : settings.LargeRing(evolutions[Growing]);
        const Template& smallRing = settings.SmallRing(evolutions[Growing]);
        Sound::Play("storm", Owner());
        RunUntilHeroDies(RunRing({&largeRing, radius, largeWidth}, evolutions));
        if (evolutions[SecondRing]) RunUntilHeroDies(RunRing({&smallRing, radius / 2, smallWidth}, evolutions));
        co_return;
    }

    // Keeps a ring around the hero until the ring expires. The ring hits its targets at regular intervals, and new
    // targets as soon as it touches them.
    Routine RunRing(RingParams params, Evolutions evolutions) {
        Object& ring = Pool::Spawn(*params.Prefab, World::GetScene());
        ScopedHold ringHold = Pool::KeepSpawned(ring);
        ShowAttacker(ring, hero);
        const Strike initialStrike = MakeStrike(GetBaseDmg());
        const float duration = GetDuration(Attributes.Duration);
        const float titanSize = GetSizeFactorInTitanForm();
        Repetition regularHit(settings.StrikeInterval()), pulse(settings.PulseDuration());
        ContactTracker contacts;
        TargetSet lightningTargets;  // in the current pulse
        for (float age = 0; age < duration; age += Time::Delta()) {
            if (regularHit.StartNextIfDue(age)) contacts.Clear();
            if (pulse.StartNextIfDue(age)) lightningTargets.clear();
            const float growth = evolutions[Growing] ? age / duration : 0;
            const float outwardFactor = titanSize * GetPulseSize(age, evolutions);
            const RingArea area = GetArea(params, evolutions[Ultimate] ? 0 : growth, outwardFactor);
            PlaceAroundHero(ring, area.OuterRadius);
            Strike strike = initialStrike;
            strike.Damage.Value *= Lerp(1, settings.FinalDamageFactor(), growth);
            for (Collider* target : contacts.FindNewContacts(FindTargets(ring.WorldPosition(), area))) {
                if (!target->IsActive()) continue;  // a previous hit in this loop has removed the target
                const StrikingAttackScope attack(ring);
                strike.ApplyTo(*target, ring.WorldPosition());
                if (evolutions[Ultimate]) StrikeWithLightning(*target, lightningTargets);
            }
            co_await NextStep();
        }
    }

    // `growth` is 0 at the start and 1 at the end. `outwardFactor` only extends the ring outwards, so that it still
    // hits enemies at its normal radius.
    RingArea GetArea(const RingParams& params, float growth, float outwardFactor) const {
        const float radius = params.Radius * Lerp(1, settings.FinalSizeFactor(), growth);
        return {.InnerRadius = radius - params.Width, .OuterRadius = radius * outwardFactor};
    }

    void PlaceAroundHero(Object& ring, float radius) const {
        constexpr float centerHeight = .3f;  // height of the ring's center above the hero's position
        ring.SetWorldPosition(hero->Position() + Vec{0, centerHeight});
        ring.Scale = {radius, radius};
    }

    // Returns the size factor of a ring, which grows and shrinks periodically with the ultimate.
    float GetPulseSize(float age, const Evolutions& evolutions) const {
        if (!evolutions[Ultimate]) return 1;
        const float elapsedPulseShare = std::fmod(age / settings.PulseDuration(), 1.f);
        const float phase = elapsedPulseShare * 2;  // 0 to 1 = grows, 1 to 2 = shrinks
        const float growth = phase < 1 ? phase : 2 - phase;
        const float maxSize = settings.MaxPulseSize() * (evolutions[Larger] ? settings.LargerFactor() : 1);
        return Lerp(1, maxSize, growth);
    }

    std::vector<Collider*> FindTargets(Point center, const RingArea& area) const {
        constexpr Vec chestOffset{0, .25f};  // relative to a target's position
        auto targets = FindAttackTargets(Shape::MakeCircle(center, area.OuterRadius), hero);
        std::erase_if(targets, [&](Collider* target) {
            return Distance(target->Owner().WorldPosition() + chestOffset, center) < area.InnerRadius;
        });
        return targets;
    }

    // Decides at random whether lightning strikes the target. Lightning strikes each target at most once per pulse.
    void StrikeWithLightning(const Collider& target, TargetSet& lightningTargets) const {
        const bool isChosen = MathExtension::RollChance(settings.LightningChance());
        if (!isChosen || lightningTargets.contains(&target)) return;
        lightningTargets.insert(&target);
        Sound::Play("lightning", Owner());
        const Strike strike = MakeNonCriticalStrike(GetBaseDmg() * settings.LightningDamageFactor());
        SpawnBlast(settings.Lightning(), target.Owner().WorldPosition(), strike);
    }

    HeroThorSettings settings;
};
COMPONENT(HeroThorAbility);
}  // namespace
