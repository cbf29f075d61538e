#include "battle/attacks/Charge.h"

#include "battle/attacks/Blasts.h"
#include "battle/attacks/Grown.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

COMPONENT(Charge)

Charge& Charge::Spawn(const Template& chargeTemplate, Point position, const Strike& strike, float size) {
    auto& charge = *Pool::Spawn<Charge>(chargeTemplate, World::GetScene());
    charge.Owner().SetWorldPosition(position);
    charge.Owner().Scale = {size, size};
    static_cast<Strike&>(charge) = strike;
    Grown::UpdateAttackAppearance(charge.Owner(), strike.Level);
    charge.OnExploded.Clear();
    charge.fireDamage = 0;
    return charge;
}

void Charge::LeaveFireAfterExplosion(float damage, float size, float duration) {
    fireSize = size;
    fireDamage = damage;
    fireDuration = duration;
}

void Charge::FlyTo(Point position, float speed) {
    ::FlyToPosition(Owner(), position, speed).OnComplete([this] { Explode(); });
}

void Charge::StartFuse(float fuseTime) {
    ToHero = Tuning().Bomb_BombRewardMul;
    Run(ExplodeAfter(fuseTime));
}

Routine Charge::ExplodeAfter(float fuseTime) {
    co_await Seconds(fuseTime);
    Explode();
}

void Charge::OnTouch(Collider& other) {
    if (!IsFriendlyTarget(other, Source)) Explode();
}

void Charge::Explode() {
    Point position = Owner().WorldPosition();
    Overlap& explosion = SpawnBlast(*blast, position, *this, Owner().Scale.X);
    if (fireDamage > 0) {
        Strike flames{.Agent = Agent, .Source = Source, .Damage = Damage, .Level = Level};
        flames.Damage.Value = fireDamage;
        SpawnFlamesAfterBlast(explosion, *fire, flames, fireSize, fireDuration);
    }
    Sound::Play("explosion", Owner(), .6f);
    OnExploded(position);
    Pool::Release(Owner());
}
