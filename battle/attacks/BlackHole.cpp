#include "battle/attacks/BlackHole.h"

#include "battle/fight/Strike.h"
#include "battle/fighters/Hero.h"
#include "battle/map/Pickup.h"
#include "engine/base/Time.h"

COMPONENT(BlackHole);

void BlackHole::Update() {
    Human* creator = GetComponent<Overlap>()->Source;
    for (Collider* collider : FindHostileFighters(MakeWorldShape(Owner(), Range), creator))
        if (auto* body = collider->Owner().FindComponentInParents<Body>()) PullToCenter(*body);
    if (AttractsExpOrbs) AttractNearbyExpOrb(creator);
}

void BlackHole::PullToCenter(Body& body) const {
    const float speed = Force * ForceMul / body.Mass;
    Object& target = body.Owner();
    target.SetWorldPosition(MoveTowards(target.WorldPosition(), Owner().WorldPosition(), speed * Time::Delta()));
}

void BlackHole::AttractNearbyExpOrb(Human* recipient) const {
    auto* hero = dynamic_cast<Hero*>(recipient);
    Pickups* pickups = Pickups::GetCurrent();
    if (hero && pickups) pickups->AttractExpOrbViaWaypoint(*hero, Owner().WorldPosition(), OrbRange);
}
