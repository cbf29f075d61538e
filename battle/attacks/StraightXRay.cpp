#include "battle/attacks/StraightXRay.h"

#include "battle/attacks/Grown.h"
#include "battle/fight/ContactTracker.h"
#include "engine/base/Time.h"

COMPONENT(StraightXRay)

void StraightXRay::StartBeam(const Strike& strike, const Tag& tag) {
    static_cast<Strike&>(*this) = strike;
    Grown::ShowAbilityLevel(Owner(), strike.Level);
    Run(StrikeRepeatedly(), tag);
}

Routine StraightXRay::FollowTarget(Ref<Collider> target, Point fallbackPosition) {
    for (;; co_await NextStep()) {
        if (target) fallbackPosition = target->Owner().WorldPosition();
        Owner().Rotation = (fallbackPosition - Owner().WorldPosition()).AngleDegrees();
    }
}

Routine StraightXRay::StrikeRepeatedly() {
    ContactTracker contacts;
    for (float sinceBeat = 0;;) {
        co_await NextStep();
        sinceBeat += Time::Delta();
        bool isBeat = sinceBeat >= Every;
        if (isBeat) {
            sinceBeat -= Every;
            contacts.Clear();
        }
        if (!isBeat && !OnEntry) continue;
        for (Collider* c : contacts.FindNewContacts(FindCoveredTargets()))
            if (c->IsActive()) ApplyTo(*c, Owner().WorldPosition());
    }
}

std::vector<Collider*> StraightXRay::FindCoveredTargets() const {
    Point middle = Owner().ToWorld({Size.X / 2, 0});
    return FindAttackTargets(Shape::Box(middle, Size.ScaledBy(Owner().Scale), Owner().Rotation), Source);
}
