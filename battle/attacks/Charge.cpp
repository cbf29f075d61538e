#include "battle/attacks/Charge.h"

#include "battle/attacks/Burst.h"
#include "battle/attacks/Grown.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

COMPONENT(Charge)

Charge& Charge::Load(const Template& looks, Point where, const Strike& strike, float size) {
    auto& charge = *Pool::Spawn<Charge>(looks, World::GetScene());
    charge.Owner().SetWorldPosition(where);
    charge.Owner().Scale = {size, size};
    static_cast<Strike&>(charge) = strike;
    Grown::Show(charge.Owner(), strike.Level);
    charge.Exploded.Clear();
    charge.fireDamage = 0;
    return charge;
}

void Charge::Burning(float damage, float size, float seconds) {
    fireSize = size;
    fireDamage = damage;
    fireSeconds = seconds;
}

void Charge::FlyTo(Point where, float speed) {
    ::FlyTo(Owner(), where, speed).OnComplete([this] { Explode(); });
}

void Charge::Wait(float seconds) {
    ToHero = Tuning().Bomb_BombRewardMul;
    Run(Waiting(seconds));
}

Routine Charge::Waiting(float seconds) {
    co_await Seconds(seconds);
    Explode();
}

void Charge::OnTouch(Collider& who) {
    if (!IsSpared(who, Source)) Explode();
}

void Charge::Explode() {
    Point where = Owner().WorldPosition();
    Overlap& explosion = Burst(*blast, where, *this, Owner().Scale.X);
    if (fireDamage > 0) {
        Strike flames{.Agent = Agent, .Source = Source, .Damage = Damage, .Level = Level};
        flames.Damage.Value = fireDamage;
        IgniteAfter(explosion, *fire, flames, fireSize, fireSeconds);
    }
    Sound::Play("explosion", Owner(), .6f);
    Exploded(where);
    Pool::Release(Owner());
}
