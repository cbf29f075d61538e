#include <set>

#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/fight/ContactTracker.h"
#include "battle/fight/Repetition.h"
#include "battle/fight/StrikingAttack.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/LightningRing.h"
#include "battle/heroes/settings/VoltaSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"

namespace {
// Ability of Volta (hero 1): rings of lightning around the hero. A ring damages enemies that it touches, but not those
// inside of it. LightningRing.h contains how its size changes.
//
// With the branch `Larger`, rings are larger from the start. With `Swelling`, they become larger and stronger until
// they disappear. Rings of the ultimate pulse instead of becoming larger, and bolts strike some of the enemies they
// touch.
class VoltaAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Swelling, Larger, SecondRing };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }

    Routine Activate(Evolutions evolutions) override {
        Sound::Play("storm", Owner());
        StartLargeRing(evolutions);
        if (evolutions[SecondRing]) StartSmallRing(evolutions);
        co_return;
    }

    void StartLargeRing(const Evolutions& evolutions) {
        constexpr float width = 1;
        const bool isSwelling = evolutions[Swelling];
        const Template& ringTemplate =
            evolutions[Ultimate] ? settings.UltimateRing(isSwelling) : settings.LargeRing(isSwelling);
        RunUntilHeroDies(RunRing(&ringTemplate, CreateRing(GetRadius(evolutions), width, evolutions), evolutions));
    }

    void StartSmallRing(const Evolutions& evolutions) {
        constexpr float width = .35f;
        const Template& ringTemplate = settings.SmallRing(evolutions[Swelling]);
        RunUntilHeroDies(RunRing(&ringTemplate, CreateRing(GetRadius(evolutions) / 2, width, evolutions), evolutions));
    }

    float GetRadius(const Evolutions& evolutions) const { return settings.Radius() * GetLargerFactor(evolutions); }
    float GetLargerFactor(const Evolutions& evolutions) const {
        return evolutions[Larger] ? settings.LargerFactor() : 1;
    }

    LightningRing CreateRing(float radius, float width, const Evolutions& evolutions) const {
        const bool becomesLarger = evolutions[Swelling] && !evolutions[Ultimate];
        return {.Radius = radius,
                .Width = width,
                .Duration = GetDuration(Attributes.Duration),
                .FinalSizeFactor = becomesLarger ? settings.FinalSizeFactor() : 1,
                .OuterFactor = GetSizeFactorInTitanForm(),
                .MaxPulseFactor = evolutions[Ultimate] ? settings.MaxPulseSize() * GetLargerFactor(evolutions) : 1,
                .PulseDuration = settings.PulseDuration()};
    }

    // What a ring has struck so far.
    struct StruckTargets {
        ContactTracker Contacts;
        std::set<const Collider*> TargetsOfBolts;  // in the current pulse
    };

    // Keeps a ring around the hero until the ring expires. It hits new targets as soon as it touches them, and all
    // targets again at regular intervals.
    Routine RunRing(const Template* prefab, LightningRing ring, Evolutions evolutions) {
        Object& effect = Pool::Spawn(*prefab, World::GetScene());
        ScopedHold effectHold = Pool::KeepSpawned(effect);
        ShowAttacker(effect, hero);
        const Strike initialStrike = MakeStrike(GetFullDamage());
        const float finalDamageFactor = evolutions[Swelling] ? settings.FinalDamageFactor() : 1;
        Repetition regularHit(settings.StrikeInterval()), pulse(ring.PulseDuration);
        StruckTargets struck;
        for (float age = 0; age < ring.Duration; age += Time::Delta()) {
            if (regularHit.StartNextIfDue(age)) struck.Contacts.Clear();
            if (pulse.StartNextIfDue(age)) struck.TargetsOfBolts.clear();
            const RingArea area = ring.GetArea(age);
            PlaceAroundHero(effect, area.OuterRadius);
            Strike strike = initialStrike;
            strike.Damage.Value *= Lerp(1, finalDamageFactor, age / ring.Duration);
            StrikeNewContacts(effect, area, strike, evolutions[Ultimate], struck);
            co_await NextStep();
        }
    }

    // Strikes the targets that the ring has not touched before. With the ultimate, bolts also strike some of them.
    void StrikeNewContacts(const Object& effect, const RingArea& area, const Strike& strike, bool hasBolts,
                           StruckTargets& struck) const {
        const Point center = effect.WorldPosition();
        for (Collider* target : struck.Contacts.FindNewContacts(FindTargets(center, area))) {
            if (!target->IsActive()) continue;         // a previous hit in this loop has removed the target
            const StrikingAttackScope attack(effect);  // killed enemies burst in the color of the ring
            strike.ApplyTo(*target, center);
            const bool isBoltDue = hasBolts && MathExtension::RollChance(settings.LightningChance());
            const bool isFirstBolt = isBoltDue && struck.TargetsOfBolts.insert(target).second;
            if (isFirstBolt) StrikeWithBolt(*target);
        }
    }

    void PlaceAroundHero(Object& effect, float radius) const {
        constexpr float centerHeight = .3f;  // height of the ring's center above the hero's position
        effect.SetWorldPosition(hero->Position() + Vec{0, centerHeight});
        effect.Scale = {radius, radius};
    }

    std::vector<Collider*> FindTargets(Point center, const RingArea& area) const {
        constexpr Vec chestOffset{0, .25f};  // relative to a target's position
        auto targets = FindAttackTargets(Shape::MakeCircle(center, area.OuterRadius), hero);
        std::erase_if(targets, [&](Collider* target) {
            return Distance(target->Owner().WorldPosition() + chestOffset, center) < area.InnerRadius;
        });
        return targets;
    }

    void StrikeWithBolt(const Collider& target) const {
        Sound::Play("lightning", Owner());
        const Strike strike = MakeNonCriticalStrike(GetFullDamage() * settings.LightningDamageFactor());
        SpawnBlast(settings.Lightning(), target.Owner().WorldPosition(), strike);
    }

    VoltaSettings settings;
};
using HeroThorAbility = VoltaAbility;  // the name in template files
COMPONENT(HeroThorAbility);
}  // namespace
