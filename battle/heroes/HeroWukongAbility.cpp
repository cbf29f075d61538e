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
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // normal and burning clubs
    const Template* effLighting = nullptr;
    int number = 4;                                                 // clubs in the ring
    const Template *clonePrefab = nullptr, *stickPrefab = nullptr;  // a clone of the hero, and the clone's attack
    float WukongCloneSpawnRate = 3, WukongCloneDmgDecrease = .2f, WukongCloneTimeExit = 3, WukongCloneRadiusSpawn = 5;
    float WukongCloneSizeAbilityMul = .6f;
    FIELDS(bulletPrefab1, bulletPrefab2, effLighting, number, clonePrefab, stickPrefab, WukongCloneSpawnRate,
           WukongCloneDmgDecrease, WukongCloneTimeExit, WukongCloneRadiusSpawn, WukongCloneSizeAbilityMul)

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
        const Template& prefab = evolutions[Burning] ? *bulletPrefab2 : *bulletPrefab1;
        const float burnFactor = evolutions[Burning] ? Tuning().WukongCycloneBurnDmgMul : NoBurn;
        ClubRing& ring = *Pool::Spawn<ClubRing>(prefab, hero->Owner());
        SetRadius(ring);
        ring.Speed = Tuning().WukongCycloneRotateSpeed;
        ring.SetAttackerAndStrike(*hero, [this, burnFactor] { return CreateClubStrike(burnFactor); });
        ring.SetBladeCount(number);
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
        SpawnBlast(*effLighting, hitTarget.Owner().WorldPosition(), strike);
    }

    // Spawns clones at regular intervals until the hero becomes a titan.
    Routine SpawnClones() {
        // Titans have no evolutions, so this condition is false as soon as the hero is a titan.
        while (GetUnlockedEvolutions(Entity->Index)[Ultimate]) {
            const Vec offsetFromHero = GetRandomDirection() * WukongCloneRadiusSpawn;
            RunUntilHeroDies(RunClone(hero->Position() + offsetFromHero));
            co_await Seconds(WukongCloneSpawnRate);
        }
    }

    Routine RunClone(Point position) {
        const float attackInterval = GetStaffCooldown();
        Object& clone = Pool::Spawn(*clonePrefab, World::GetScene());
        ScopedHold cloneHold = Pool::KeepSpawned(clone);
        clone.SetWorldPosition(position);
        for (float age = 0; age < WukongCloneTimeExit; age += attackInterval) {
            StrikeWithStaff(position);
            const float remainingTime = WukongCloneTimeExit - age;
            co_await Seconds(std::min(attackInterval, remainingTime));
        }
    }

    // Returns the cooldown of the whirling staff's ability in seconds. Clones attack at the same intervals.
    static float GetStaffCooldown() {
        const AbilityEntity& staffAbility = Base::Ability[int(AbilityType::StickWukong)];
        return AbilityAtrData(staffAbility.Base).Cooldown;
    }

    void StrikeWithStaff(Point clonePosition) const {
        const Strike strike = MakeStrike(GetBaseDmg() * (1 - WukongCloneDmgDecrease));
        SpawnBlast(*stickPrefab, clonePosition, strike, WukongCloneSizeAbilityMul);
        Sound::Play("staff", Owner());
    }

    RoutineHandle cloneSpawning;
};
COMPONENT(HeroWukongAbility);
}  // namespace
