#include "battle/SlowArea.h"

COMPONENT(SlowArea)

void SlowArea::OnSlowEnter(Collider& other) {
    if (auto* who = other.Owner().GetAbove<ISlow>())
        who->AddSlow({.Agent = Agent, .Percent = Percent, .IsSwitch = true, .IsColor = IsColor});
}
void SlowArea::OnSlowExit(Collider& other) {
    if (auto* who = other.Owner().GetAbove<ISlow>()) who->RemoveSlow(Agent);
}
