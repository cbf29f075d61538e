// The hero drops bombs while walking.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
class AbilityBomb : public AbilityCycle {
public:
    const Template *bombNormalPrefab = nullptr, *bombIcePrefab = nullptr, *bombUltimatePrefab = nullptr;
    const Template* gamaPrefab = nullptr;  // a projectile that an ultimate bomb scatters
    float radius = 2.5f;                   // distance from the bomb at which the projectiles start
    FIELDS(bombNormalPrefab, bombIcePrefab, bombUltimatePrefab, gamaPrefab, radius)

private:
    enum Branch { Icy, Larger, Burning };

    // Waits until the hero has walked far enough. Reads the evolutions again after that, because they may have changed.
    Routine Activate(Evolutions) override {
        Point last = hero->Position();
        co_await Until([this, last] { return !IsInactive() && Distance(hero->Position(), last) >= Spacing(); });
        Drop(GetEvolutions(Entity->Index));
    }
    float Spacing() const {
        return Attributes.Distance * (GetEvolutions(Entity->Index)[Larger] ? Tuning().DistanceBomb : 1);
    }
    void Drop(const Evolutions& has) {
        Strike strike = MakeNonCriticalStrike(GetSkillDmg() * (has[Icy] ? Tuning().PerDmgBomb : 1));
        strike.Freeze = has[Icy] ? Tuning().FreezeTimeBomb : 0;
        strike.Burn = has[Burning];
        Charge& bomb = Charge::Spawn(LookOf(has), hero->Position(), strike, has[Larger] ? Tuning().SizeBomb : 1);
        if (has[Ultimate]) bomb.OnExploded.Connect(*this, &AbilityBomb::Scatter);
        bomb.WaitAsBomb(GetDuration(Tuning().ExitBomb));
    }
    float GetInterval(const Evolutions&) const override { return 0; }

    void Scatter(const Point& where) {
        int shards = Tuning().NumberGamaUltimate;
        for (int i = 0; i < shards; i++) {
            auto way = GetRingDirection(i, shards);
            auto& shard = Bullet::Spawn(*gamaPrefab, where + way * radius,
                                        MakeStrike(hero->Dmg * Tuning().Bomb_Gama_PerDmg), Bullet::UnlimitedHits);
            shard.Fly(way.AngleDegrees(), Tuning().Bomb_Gama_Speed);
            Pool::Release(shard.Owner(), Tuning().Bomb_Gama_TimeExit);
        }
    }

    const Template& LookOf(const Evolutions& has) const {
        if (has[Ultimate]) return *bombUltimatePrefab;
        return has[Icy] ? *bombIcePrefab : *bombNormalPrefab;
    }
};
COMPONENT(AbilityBomb)
}  // namespace
