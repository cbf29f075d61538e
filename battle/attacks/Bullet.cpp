#include "battle/attacks/Bullet.h"

#include <cmath>

#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Human.h"
#include "battle/fight/StrikingAttack.h"
#include "engine/sound/Sound.h"
#include "engine/view/Ribbon.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

COMPONENT(Bullet);

Bullet& Bullet::Spawn(const Template& bulletTemplate, Point position, const Strike& strike, int maxHits, float size) {
    auto& bullet = *Pool::Spawn<Bullet>(bulletTemplate, World::GetScene());
    bullet.Owner().SetWorldPosition(position);
    bullet.Owner().Scale = {size, size};
    bullet.Set(strike, maxHits);
    return bullet;
}

void Bullet::Set(const Strike& strike, int maxHits) {
    static_cast<Strike&>(*this) = strike;
    UpdateAttackAppearance(Owner(), strike);
    OnHit.Clear();
    OnFlightEnded.Clear();
    remainingHits = maxHits;
}

void Bullet::Fly(float angle, float speed) {
    Owner().Rotation = angle;
    if (auto* uprightPart = Owner().Find("upright"))
        uprightPart->Scale.Y = std::copysign(uprightPart->Scale.Y, Direction::FromDegrees(angle).X());
    FlyForward(Owner(), speed);
}

void Bullet::OnTouch(Collider& other) {
    if (remainingHits <= 0 || IsFriendlyTarget(other, Source)) return;
    {
        const StrikingAttackScope attack(Owner());
        ApplyTo(other, Owner().WorldPosition());
    }
    Sound::Play("Hit", Owner());
    OnHit(other);
    remainingHits--;
    if (remainingHits > 0) {
        ShowHitOfLastingAttack(Owner());
        return;
    }
    for (auto* trail : Owner().FindComponentsInChildren<Trail>()) trail->HasHit = true;
    EndFlight();
}

Routine Bullet::EndFlightAfter(float duration) {
    co_await Seconds(duration);
    EndFlight();
}

void Bullet::EndFlight() {
    OnFlightEnded(*this);
    Pool::Release(Owner());
}
