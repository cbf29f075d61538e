#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Knife.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

namespace {
// Ability of Bobbin (hero 5, working title Wukong): juggling clubs that circle the hero. With the ultimate, clones of
// the hero appear and strike with a staff.
class HeroWukongAbility : public RepeatingAbility {
public:
    const Template *normalClubs = nullptr, *burningClubs = nullptr;  // each a ring of clubs
    int clubCount = 4;
    const Template* sparkPrefab = nullptr;
    const Template *clonePrefab = nullptr, *staffPrefab = nullptr;
    float cloneInterval = 3, cloneDuration = 3;  // seconds
    float cloneDistance = 5;                     // from the hero
    float cloneDamageReduction = .2f, staffSize = .6f;
    FIELDS(StoredAs("bulletPrefab1") = normalClubs, StoredAs("bulletPrefab2") = burningClubs,
           StoredAs("effLighting") = sparkPrefab, StoredAs("number") = clubCount, clonePrefab,
           StoredAs("stickPrefab") = staffPrefab, StoredAs("WukongCloneSpawnRate") = cloneInterval,
           StoredAs("WukongCloneDmgDecrease") = cloneDamageReduction, StoredAs("WukongCloneTimeExit") = cloneDuration,
           StoredAs("WukongCloneRadiusSpawn") = cloneDistance, StoredAs("WukongCloneSizeAbilityMul") = staffSize)

private:
    enum Branch { Burning, Sparking, Quick };
    using ClubRing = Knife;  // a Knife is a ring of any objects that circle a fighter

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForTitanSizedAttack(); }
    float GetInitialDelay() const override { return Tuning().WukongCycloneDelay; }

    Routine Activate(Evolutions evolutions) override {
        const float duration = GetDuration(Tuning().WukongCycloneExitTime);
        ClubRing& ring = SpawnClubs(evolutions);
        Pool::ReleaseAfter(ring.Owner(), duration);
        Sound::Play("staff", Owner());
        if (evolutions[Quick]) RunUntilHeroDies(hero->BoostSpeed(Tuning().WukongCycloneMoveSpeedMul, duration));
        if (evolutions[Ultimate] && !cloneSpawning.IsRunning()) RunAbilityRoutine(cloneSpawning, SpawnClones());
        co_return;
    }

    ClubRing& SpawnClubs(const Evolutions& evolutions) {
        const Template& prefab = evolutions[Burning] ? *burningClubs : *normalClubs;
        const float burnFactor = evolutions[Burning] ? Tuning().WukongCycloneBurnDmgMul : NoBurn;
        ClubRing& ring = *Pool::Spawn<ClubRing>(prefab, hero->Owner());
        SetRadius(ring);
        ring.Speed = Tuning().WukongCycloneRotateSpeed;
        ring.SetAttackerAndStrike(*hero, [this, burnFactor] { return CreateClubStrike(burnFactor); });
        ring.SetBladeCount(clubCount);
        if (evolutions[Sparking]) ring.OnHitEvent.Connect(*this, &HeroWukongAbility::Spark);
        return ring;
    }

    Strike CreateClubStrike(float burnFactor) const {
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Burn = burnFactor;
        return strike;
    }

    // Sets the size and the radius of the ring. The clubs are drawn slightly inside the radius in which they hit
    // enemies.
    void SetRadius(ClubRing& ring) const {
        constexpr float normalRadius = 3, visualFactor = .8f;
        const float size = GetSize();
        ring.Owner().Scale = {size, size};  // also enlarges the radius
        ring.radius = hero->IsTitan ? size : GetSize(normalRadius) / size;
        ring.radiusVisual = visualFactor * ring.radius;
    }

    void Spark(Collider& hitTarget) {
        Strike strike = MakeNonCriticalStrike(hero->Dmg * Tuning().WukongCycloneLightingDmgMul / 2);
        strike.Stun = Tuning().WukongCycloneLightingStunDuration;
        SpawnBlast(*sparkPrefab, hitTarget.Owner().WorldPosition(), strike);
    }

    // Spawns clones at regular intervals until the hero becomes a titan.
    Routine SpawnClones() {
        // Titans have no evolutions, so this condition is false as soon as the hero is a titan.
        while (GetUnlockedEvolutions(Entity->Index)[Ultimate]) {
            const Vec offsetFromHero = GetRandomDirection() * cloneDistance;
            RunUntilHeroDies(RunClone(hero->Position() + offsetFromHero));
            co_await Seconds(cloneInterval);
        }
    }

    Routine RunClone(Point position) {
        const float attackInterval = GetStaffCooldown();
        Object& clone = Pool::Spawn(*clonePrefab, World::GetScene());
        ScopedHold cloneHold = Pool::KeepSpawned(clone);
        clone.SetWorldPosition(position);
        for (float age = 0; age < cloneDuration; age += attackInterval) {
            StrikeWithStaff(position);
            const float remainingTime = cloneDuration - age;
            co_await Seconds(std::min(attackInterval, remainingTime));
        }
    }

    // Returns the cooldown of the whirling staff's ability in seconds. Clones attack at the same intervals.
    static float GetStaffCooldown() {
        const AbilityEntity& staffAbility = Base::Ability[int(AbilityType::StickWukong)];
        return AbilityAtrData(staffAbility.Base).Cooldown;
    }

    void StrikeWithStaff(Point clonePosition) const {
        const Strike strike = MakeStrike(GetBaseDmg() * (1 - cloneDamageReduction));
        SpawnBlast(*staffPrefab, clonePosition, strike, staffSize);
        Sound::Play("staff", Owner());
    }

    RoutineHandle cloneSpawning;
};
COMPONENT(HeroWukongAbility);
}  // namespace
