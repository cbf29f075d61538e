#include "battle/attacks/StraightXRay.h"

COMPONENT(StraightXRay)

void StraightXRay::Shine(const Strike& strike) {
    static_cast<Strike&>(*this) = strike;
    Run(Striking());
}

Routine StraightXRay::Following(Ref<Collider> target, Point aim) {
    for (;; co_await NextStep()) {
        if (target) aim = target->Owner().WorldPosition();
        Owner().Rotation = (aim - Owner().WorldPosition()).Degrees();
    }
}

Routine StraightXRay::Striking() {
    for (;;) {
        co_await Seconds(Every);
        Point middle = Owner().ToWorld({Size.X / 2, 0});
        auto covered = Shape::Box(middle, Size.Times(Owner().Scale), Owner().Rotation);
        for (Collider* c : FindTargets(covered, Source))
            if (c->IsLive()) On(*c, Owner().WorldPosition());
    }
}
