#include "battle/attacks/StraightXRay.h"

#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/ContactTracker.h"
#include "battle/fight/StrikingAttack.h"
#include "engine/base/Time.h"

COMPONENT(StraightXRay);

void StraightXRay::StartBeam(const Strike& strike, const Tag& tag) {
    static_cast<Strike&>(*this) = strike;
    UpdateAttackAppearance(Owner(), strike);
    Run(StrikeRepeatedly(), tag);
}

Routine StraightXRay::AimContinuously(Ref<Collider> target, Point fallbackPosition) {
    for (;;) {
        if (target) fallbackPosition = target->Owner().WorldPosition();
        Owner().Rotation = (fallbackPosition - Owner().WorldPosition()).AngleDegrees();
        co_await NextStep();
    }
}

Routine StraightXRay::StrikeRepeatedly() {
    ContactTracker struckTargets;
    float timeSinceStrike = 0;
    for (;;) {
        co_await NextStep();
        timeSinceStrike += Time::Delta();
        const bool isRegularStrikeDue = timeSinceStrike >= StrikeInterval;
        if (isRegularStrikeDue) {
            timeSinceStrike -= StrikeInterval;
            struckTargets.Clear();  // so that the targets that are still in the beam are struck again
        }
        if (isRegularStrikeDue || StrikesOnEntry) StrikeAll(struckTargets.FindNewContacts(FindTargetsInBeam()));
    }
}

void StraightXRay::StrikeAll(const std::vector<Collider*>& targets) const {
    const StrikingAttackScope attack(Owner());
    for (Collider* target : targets)
        if (target->IsActive()) ApplyTo(*target, Owner().WorldPosition());
}

std::vector<Collider*> StraightXRay::FindTargetsInBeam() const {
    Point center = Owner().ToWorld({Size.X / 2, 0});
    return FindAttackTargets(Shape::MakeBox(center, Size.ScaledBy(Owner().Scale), Owner().Rotation), Source);
}
