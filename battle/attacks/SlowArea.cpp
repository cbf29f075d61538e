#include "battle/attacks/SlowArea.h"

#include "battle/fight/Human.h"
#include "battle/fight/Strike.h"

COMPONENT(SlowArea);

void SlowArea::OnSlowEnter(Collider& enteringTarget) {
    auto* target = enteringTarget.Owner().FindComponentInParents<IHit>();
    if (!target || IsFriendlyTarget(enteringTarget, Source)) return;
    target->AddSlow(
        {.Agent = Agent, .Percent = Percent, .IsSwitch = Duration <= 0, .Duration = Duration, .IsColor = IsColor});
    slowedTargets.push_back(&enteringTarget);
}

void SlowArea::OnSlowExit(Collider& leavingTarget) {
    if (std::erase(slowedTargets, &leavingTarget) > 0)
        leavingTarget.Owner().FindComponentInParents<IHit>()->RemoveSlow(Agent);
}
