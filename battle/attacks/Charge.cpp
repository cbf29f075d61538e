#include "battle/attacks/Charge.h"

#include "battle/attacks/Blasts.h"
#include "battle/attacks/SpawnAttack.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

COMPONENT(Charge);

Charge& Charge::Spawn(const Template& chargeTemplate, Point position, const Strike& strike, float size) {
    auto& charge = SpawnAttack<Charge>(chargeTemplate, position, strike, size);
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
    constexpr float volume = .6f;
    const Point position = Owner().WorldPosition();
    Overlap& explosion = SpawnBlast(*blast, position, *this, Owner().Scale.X);
    if (fireDamage > 0) SpawnFlamesAfterExplosion(explosion);
    Sound::Play("explosion", Owner(), volume);
    OnExploded(position);
    Pool::Release(Owner());
}

void Charge::SpawnFlamesAfterExplosion(Overlap& explosion) {
    SpawnFlamesAfterBlast(explosion, *fire, MakeFlameStrike(*this, fireDamage),
                          {.Size = fireSize, .Duration = fireDuration});
}
