#include "battle/attacks/StraightXRay.h"

#include "battle/attacks/Grown.h"
#include "battle/fight/Contacts.h"
#include "engine/base/Time.h"

COMPONENT(StraightXRay)

void StraightXRay::Shine(const Strike& strike, const Tag& with) {
    static_cast<Strike&>(*this) = strike;
    Grown::Show(Owner(), strike.Level);
    Run(Striking(), with);
}

Routine StraightXRay::Following(Ref<Collider> target, Point aim) {
    for (;; co_await NextStep()) {
        if (target) aim = target->Owner().WorldPosition();
        Owner().Rotation = (aim - Owner().WorldPosition()).AngleDegrees();
    }
}

Routine StraightXRay::Striking() {
    Contacts contacts;
    for (float sinceBeat = 0;;) {
        co_await NextStep();
        sinceBeat += Time::Delta();
        bool isBeat = sinceBeat >= Every;
        if (isBeat) {
            sinceBeat -= Every;
            contacts.Forget();
        }
        if (!isBeat && !OnEntry) continue;
        for (Collider* c : contacts.Newcomers(Covered()))
            if (c->IsActive()) On(*c, Owner().WorldPosition());
    }
}

std::vector<Collider*> StraightXRay::Covered() const {
    Point middle = Owner().ToWorld({Size.X / 2, 0});
    return FindStruck(Shape::Box(middle, Size.ScaledBy(Owner().Scale), Owner().Rotation), Source);
}
