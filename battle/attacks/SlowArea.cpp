#include "battle/attacks/SlowArea.h"

COMPONENT(SlowArea)

void SlowArea::OnSlowEnter(Collider& other) {
    if (auto* who = other.Owner().GetAbove<ISlow>()) who->AddSlow({Agent, Percent, Duration <= 0, Duration, IsColor});
}
void SlowArea::OnSlowExit(Collider& other) {
    if (auto* who = other.Owner().GetAbove<ISlow>()) who->RemoveSlow(Agent);
}
