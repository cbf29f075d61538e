#include "battle/attacks/SlowArea.h"

#include "battle/fight/Human.h"
#include "battle/fight/Strike.h"

COMPONENT(SlowArea);

void SlowArea::OnSlowEnter(Collider& other) {
    auto* target = other.Owner().FindComponentInParents<IHit>();
    if (!target || IsFriendlyTarget(other, Source)) return;
    target->AddSlow(
        {.Agent = Agent, .Percent = Percent, .IsSwitch = Duration <= 0, .Duration = Duration, .IsColor = IsColor});
    slowedTargets.push_back(&other);
}

void SlowArea::OnSlowExit(Collider& other) {
    if (std::erase(slowedTargets, &other) > 0) other.Owner().FindComponentInParents<IHit>()->RemoveSlow(Agent);
}
