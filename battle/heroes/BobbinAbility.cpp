#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/RotatingRing.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/BobbinSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

namespace {
// Ability of Bobbin (hero 5): juggling clubs that circle the hero. With the ultimate, clones of the hero appear and
// strike with a staff.
class BobbinAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Burning, Sparking, Quick };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }
    float GetInitialDelay() const override { return settings.InitialDelay(); }

    Routine Activate(Evolutions evolutions) override {
        const float duration = GetDuration(settings.ClubDuration());
        RotatingRing& clubs = SpawnClubs(evolutions);
        Pool::ReleaseAfter(clubs.Owner(), duration);
        Sound::Play("staff", Owner());
        if (evolutions[Quick]) RunUntilHeroDies(hero->BoostSpeed(settings.HeroSpeedBonus(), duration));
        if (evolutions[Ultimate] && !cloneSpawning.IsRunning()) RunAbilityRoutine(cloneSpawning, SpawnClones());
        co_return;
    }

    RotatingRing& SpawnClubs(const Evolutions& evolutions) {
        const Template& clubTemplate = evolutions[Burning] ? settings.BurningClubs() : settings.NormalClubs();
        const float burnFactor = evolutions[Burning] ? settings.BurnDamageFactor() : NoBurn;
        RotatingRing& clubs = *Pool::Spawn<RotatingRing>(clubTemplate, hero->Owner());
        SetSizeAndReach(clubs);
        clubs.Speed = settings.ClubSpeed();
        // The ring calls this function at each hit, so that the strike has the hero's current damage.
        clubs.SetAttackerAndStrike(*hero, [this, burnFactor] {
            Strike strike = MakeStrike(GetFullDamage());
            strike.Burn = burnFactor;
            return strike;
        });
        clubs.SetPartCount(settings.ClubCount());
        if (evolutions[Sparking]) clubs.OnHitEvent.Connect(*this, &BobbinAbility::Spark);
        return clubs;
    }

    // The scale of the ring enlarges the clubs and also multiplies its radius, so the reach is `radius * scale`.
    // Example: a size bonus of .5 makes the clubs 1.5 times as large, but extends the reach only from 3 to 3.5 units.
    // Titans have no size bonuses. Their scale is large enough to be the radius, too.
    void SetSizeAndReach(RotatingRing& clubs) const {
        constexpr float normalReach = 3;
        constexpr float visualShare = .8f;  // the clubs are drawn slightly inside of their reach
        const float scale = GetSize();
        const float radius = hero->IsTitan ? scale : GetSize(normalReach) / scale;
        clubs.Owner().Scale = {scale, scale};
        clubs.SetRadius(radius, visualShare);
    }

    void Spark(Collider& hitTarget) {
        Strike strike = MakeNonCriticalStrike(hero->Dmg * settings.SparkDamageFactor());
        strike.Stun = settings.SparkStunDuration();
        SpawnBlast(settings.Spark(), hitTarget.Owner().WorldPosition(), strike);
    }

    // Spawns clones at regular intervals until the hero becomes a titan, because titans have no ultimates.
    Routine SpawnClones() {
        while (HasUltimate()) {
            const Vec offsetFromHero = GetRandomDirection() * settings.CloneDistance();
            RunUntilHeroDies(RunClone(hero->Position() + offsetFromHero));
            co_await Seconds(settings.CloneInterval());
        }
    }

    Routine RunClone(Point position) {
        Object& clone = Pool::Spawn(settings.Clone(), World::GetScene());
        ScopedHold cloneHold = Pool::KeepSpawned(clone);
        clone.SetWorldPosition(position);
        const float attackInterval = GetStaffCooldown();
        for (float age = 0; age < settings.CloneDuration(); age += attackInterval) {
            StrikeWithStaff(position);
            const float remainingTime = settings.CloneDuration() - age;
            co_await Seconds(std::min(attackInterval, remainingTime));
        }
    }

    // Returns the cooldown of the whirling staff in seconds. This is a main weapon with an ability of its own, and the
    // clones use the same staff.
    static float GetStaffCooldown() {
        const AbilityEntity& staffAbility = Base::Ability[int(AbilityType::StickWukong)];
        return AbilityAtrData(staffAbility.Base).Cooldown;
    }

    void StrikeWithStaff(Point clonePosition) const {
        const Strike strike = MakeStrike(GetFullDamage() * settings.StaffDamageFactor());
        SpawnBlast(settings.StaffBlow(), clonePosition, strike, settings.StaffSize());
        Sound::Play("staff", Owner());
    }

    BobbinSettings settings;
    RoutineHandle cloneSpawning;
};
using HeroWukongAbility = BobbinAbility;  // the name in template files
COMPONENT(HeroWukongAbility);
}  // namespace
