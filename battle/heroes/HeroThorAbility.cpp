// Ability of Volta (hero 1): rings of lightning around the hero that damage enemies on the ring, but not inside of it.
#include <set>

#include "battle/abilities/AbstractAbility.h"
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
class HeroThorAbility : public AbilityCycle {
public:
    // The large ring, the small ring, and the large ring of the ultimate. Each is followed by its variant for the
    // `Growing` branch.
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr, *bulletPrefab3 = nullptr,
                   *bulletPrefab4 = nullptr, *bulletPrefabUltimateBig = nullptr, *bulletPrefab4UltimateRed = nullptr;
    const Template* lightingUltimate = nullptr;
    float rateThunderUltimate = 50;  // chance of lightning for each enemy that the ultimate's ring hits, in percent
    FIELDS(bulletPrefab1, bulletPrefab2, bulletPrefab3, bulletPrefab4, bulletPrefabUltimateBig,
           bulletPrefab4UltimateRed, lightingUltimate, rateThunderUltimate)

private:
    enum Branch { Growing, Larger, SecondRing };
    using Struck = std::set<const Collider*>;

    TitanForm GetTitanForm() const override { return TitanForm::Giant(); }

    Routine Activate(Evolutions evolutions) override {
        constexpr float greatWidth = 1, smallWidth = .35f;
        float radius = Tuning().ThorLightingRingBigSize;
        Sound::Play("storm", Owner());
        RunUntilHeroDies(Burn(GreatRing(evolutions), radius, greatWidth, evolutions));
        if (evolutions[SecondRing]) RunUntilHeroDies(Burn(SmallRing(evolutions), radius / 2, smallWidth, evolutions));
        co_return;
    }

    const Template* GreatRing(const Evolutions& has) const {
        if (has[Ultimate]) return has[Growing] ? bulletPrefab4UltimateRed : bulletPrefabUltimateBig;
        return has[Growing] ? bulletPrefab2 : bulletPrefab1;
    }
    const Template* SmallRing(const Evolutions& has) const { return has[Growing] ? bulletPrefab4 : bulletPrefab3; }

    // Runs one ring until it expires. Its prefab has a radius of one unit. The titan form enlarges only the outer
    // radius.
    Routine Burn(const Template* look, float radius, float width, Evolutions has) {
        constexpr float aboveFeet = .3f;  // center of the ring
        const GameConfig& config = Tuning();
        Object* ring = &Pool::Spawn(*look, World::GetScene());
        Hold shown = Pool::ReleaseWithHold(*ring);
        if (has[Larger]) radius *= config.ThorLightingRingSizeMul;
        Strike strike = MakeStrike(GetBaseDmg());
        float life = GetDuration(Attributes.Duration), damage = strike.Damage.Value, nextPass = 0;
        const float form = GetCurrentForm().Size;  // does not change with the hero while the ring exists
        Struck struck;                             // targets of lightning in the current pulse
        ContactTracker contacts;                   // targets already hit since the last damage interval
        for (float age = 0, pulses = 1; age < life; age += Time::Delta()) {
            float risen = has[Growing] ? age / life : 0;
            float grown = radius * Lerp(1, config.ThorSizeOverTimeMul, has[Ultimate] ? 0 : risen);
            float outer = grown * form * (has[Ultimate] ? Pulse(age, has) : 1);
            ring->SetWorldPosition(hero->Position() + Vec{0, aboveFeet});
            ring->Scale = {outer, outer};
            if (age >= pulses * config.ThorUltimateOneSessionLoop) {
                pulses++;
                struck.clear();
            }
            if (age >= nextPass) {
                nextPass += config.ThorDealDamageInterval;
                contacts.Clear();
            }
            strike.Damage.Value = damage * Lerp(1, config.ThorDmgOverTimeMul, risen);
            for (Collider* c : contacts.FindNewContacts(OnRim(ring->WorldPosition(), grown - width, outer))) {
                if (!c->IsActive()) continue;
                strike.ApplyTo(*c, ring->WorldPosition());
                if (has[Ultimate]) CallLightning(*c, struck);
            }
            co_await NextStep();
        }
    }

    // Returns the size factor of the ultimate's ring, which grows and shrinks periodically.
    static float Pulse(float age, const Evolutions& has) {
        float beat = std::fmod(age / Tuning().ThorUltimateOneSessionLoop, 1.f) * 2;
        float peak = Tuning().ThorUltimateMaxSizeScaleMul * (has[Larger] ? Tuning().ThorLightingRingSizeMul : 1);
        return Lerp(1, peak, beat < 1 ? beat : 2 - beat);
    }

    // Returns the targets between the inner and the outer radius.
    std::vector<Collider*> OnRim(Point middle, float inner, float outer) const {
        constexpr Vec chest{0, .25f};  // relative to a target's position
        auto found = FindAttackTargets(Shape::Circle(middle, outer), hero);
        std::erase_if(found, [&](Collider* c) { return Distance(c->Owner().WorldPosition() + chest, middle) < inner; });
        return found;
    }

    // Strikes a target with lightning with a certain probability, at most once per pulse.
    void CallLightning(const Collider& on, Struck& struck) const {
        if (!MathExtension::RandomInRange(rateThunderUltimate / 100) || !struck.insert(&on).second) return;
        Sound::Play("lightning", Owner());
        SpawnBlast(*lightingUltimate, on.Owner().WorldPosition(),
                   MakeNonCriticalStrike(GetBaseDmg() * Tuning().ThorUltimateDmgMul));
    }
};
COMPONENT(HeroThorAbility)
}  // namespace
