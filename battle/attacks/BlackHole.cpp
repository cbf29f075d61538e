#include "battle/attacks/BlackHole.h"

#include "battle/fight/Strike.h"
#include "battle/fighters/Hero.h"
#include "battle/map/Pickup.h"
#include "engine/base/Time.h"

COMPONENT(BlackHole)

void BlackHole::Update() {
    Point center = Owner().WorldPosition();
    Human* source = GetComponent<Overlap>()->Source;
    for (Collider* collider : FindHostileFighters(MakeWorldShape(Owner(), Range), source)) {
        auto* body = collider->Owner().FindComponentInParents<Body>();
        if (!body) continue;
        float pull = Force * ForceMul / body->Mass * Time::Delta();
        body->Owner().SetWorldPosition(MoveTowards(body->Owner().WorldPosition(), center, pull));
    }
    auto* hero = dynamic_cast<Hero*>(source);
    if (AttractsOrbs && hero && Pickups::GetCurrent())
        Pickups::GetCurrent()->AttractExpOrbThrough(*hero, center, OrbRange);
}
