#include "battle/attacks/BlackHole.h"

#include "battle/fight/Strike.h"
#include "battle/fighters/Hero.h"
#include "battle/map/Pickup.h"
#include "engine/base/Time.h"

COMPONENT(BlackHole)

void BlackHole::Update() {
    Point middle = Owner().WorldPosition();
    Human* source = Get<Overlap>()->Source;
    for (Collider* c : FindTargets(MakeWorldShape(Owner(), Range), source)) {
        auto* body = c->Owner().FindInParents<Body>();
        if (!body) continue;
        float pull = Force * ForceMul / body->Mass * Time::Delta();
        body->Owner().SetWorldPosition(MoveTowards(body->Owner().WorldPosition(), middle, pull));
    }
    auto* opener = dynamic_cast<Hero*>(source);
    if (AttractsOrbs && opener && Pickups::S()) Pickups::S()->AttractOneVia(*opener, middle, OrbRange);
}
