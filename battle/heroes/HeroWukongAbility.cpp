// Ability of Bobbin (hero 5): clubs that circle the hero. The ultimate adds clones of the hero.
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
class HeroWukongAbility : public AbilityCycle {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // normal and burning clubs
    const Template* effLighting = nullptr;
    int number = 4;
    const Template *clonePrefab = nullptr, *stickPrefab = nullptr;  // a clone and its attack
    float WukongCloneSpawnRate = 3, WukongCloneDmgDecrease = .2f, WukongCloneTimeExit = 3, WukongCloneRadiusSpawn = 5;
    float WukongCloneSizeAbilityMul = .6f;
    FIELDS(bulletPrefab1, bulletPrefab2, effLighting, number, clonePrefab, stickPrefab, WukongCloneSpawnRate,
           WukongCloneDmgDecrease, WukongCloneTimeExit, WukongCloneRadiusSpawn, WukongCloneSizeAbilityMul)

private:
    enum Branch { Burning, Sparking, Quick };
    static constexpr int Staff = 1122;  // index of the ability whose cooldown the clones use

    TitanForm GetTitanForm() const override { return TitanForm::Giant(); }
    float GetFirstDelay() const override { return Tuning().WukongCycloneDelay; }

    Routine Activate(Evolutions evolutions) override {
        auto& t = Tuning();
        float seconds = GetDuration(t.WukongCycloneExitTime);
        auto& ring = *Pool::Spawn<Knife>(evolutions[Burning] ? *bulletPrefab2 : *bulletPrefab1, hero->Owner());
        SetReach(ring);
        ring.Speed = t.WukongCycloneRotateSpeed;
        ring.Set(*hero, [this, burn = evolutions[Burning] ? t.WukongCycloneBurnDmgMul : 0] {
            Strike strike = MakeStrike(GetBaseDmg());
            strike.Burn = burn;
            return strike;
        });
        ring.SetNet(number);
        if (evolutions[Sparking]) ring.OnHitEvent.Connect(*this, &HeroWukongAbility::Spark);
        Pool::Release(ring.Owner(), seconds);
        Sound::Play("SFX/Gậy ngộ ko", Owner());
        if (evolutions[Quick]) RunUntilHeroDies(hero->BoostSpeed(t.WukongCycloneMoveSpeedMul, seconds));
        if (evolutions[Ultimate] && !echoes.IsRunning()) RunPausedWithHero(echoes, Echo());
        co_return;
    }

    // Sets the size and the radius of the ring. The clubs are drawn slightly inside of the radius in which they hit. A
    // titan's ring uses the size factor as its radius instead of the usual radius.
    void SetReach(Knife& ring) const {
        constexpr float usualReach = 3, drawn = .8f;
        float size = GetSize(1), reach = hero->IsTitan ? size * size : GetSize(usualReach);
        ring.Owner().Scale = {size, size};
        ring.radius = reach / size;
        ring.radiusVisual = drawn * ring.radius;
    }

    void Spark(Collider& struck) {
        Strike strike = MakeNonCriticalStrike(hero->Dmg * Tuning().WukongCycloneLightingDmgMul / 2);
        strike.Stun = Tuning().WukongCycloneLightingStunDuration;
        SpawnBlast(*effLighting, struck.Owner().WorldPosition(), strike);
    }

    // Adds clones until the hero becomes a titan, because titans have no evolutions.
    Routine Echo() {
        while (GetEvolutions(Entity->Index)[Ultimate]) {
            RunUntilHeroDies(Join(hero->Position() + GetRandomDirection() * WukongCloneRadiusSpawn));
            co_await Seconds(WukongCloneSpawnRate);
        }
    }

    Routine Join(Point where) {
        Object& clone = Pool::Spawn(*clonePrefab, World::GetScene());
        Hold shown = Pool::ReleaseWithHold(clone);
        clone.SetWorldPosition(where);
        float rest = AbilityAtrData(Base::Ability[Staff].Base).Cooldown;
        for (float age = 0; age < WukongCloneTimeExit; age += rest) {
            SpawnBlast(*stickPrefab, where, MakeStrike(GetBaseDmg() * (1 - WukongCloneDmgDecrease)),
                       WukongCloneSizeAbilityMul);
            Sound::Play("SFX/Gậy ngộ ko 2", Owner());
            co_await Seconds(std::min(rest, WukongCloneTimeExit - age));
        }
    }

    RoutineHandle echoes;
};
COMPONENT(HeroWukongAbility)
}  // namespace
