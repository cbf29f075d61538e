#include "battle/attacks/SlowArea.h"

#include "battle/fight/Human.h"
#include "battle/fight/Strike.h"

COMPONENT(SlowArea)

void SlowArea::OnSlowEnter(Collider& other) {
    if (IsSpared(other, Source)) return;
    if (auto* who = other.Owner().GetAbove<ISlow>()) who->AddSlow({Agent, Percent, Duration <= 0, Duration, IsColor});
}
void SlowArea::OnSlowExit(Collider& other) {
    if (auto* who = other.Owner().GetAbove<ISlow>()) who->RemoveSlow(Agent);
}
