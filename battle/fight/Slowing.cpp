// Effects that slow a fighter down, for example ice or a swamp. A fighter has at most one slow effect for each cause.
#include "battle/fight/Human.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"

// If there already is an effect with the same cause, a new effect with a time limit only extends it. A new effect
// without a time limit replaces it.
void Human::AddSlow(const SlowData& slow) {
    ActiveSlow* previousSlow = FindSlowEffect(slow.Agent);
    if (previousSlow && slow.HasTimeLimit()) {
        SlowData& previous = previousSlow->Data;
        if (previous.HasTimeLimit()) previous.Duration = std::max(previous.Duration, slow.Duration);
    } else {
        RemoveSlow(slow.Agent);
        StartSlow(slow);
    }
}

void Human::StartSlow(const SlowData& slow) {
    const bool tintsFighter = slow.IsColor && GetFigure();
    ScopedHold speedHold = SpeedMove.AddSlowdown(slow.Percent);
    ScopedHold tintHold = tintsFighter ? GetFigure()->ApplyTint(iceTint) : ScopedHold();
    slows.push_back({slow, std::move(speedHold), std::move(tintHold)});
}

Human::ActiveSlow* Human::FindSlowEffect(ObjectTag cause) {
    auto found = std::ranges::find(slows, cause, [](const ActiveSlow& slow) { return slow.Data.Agent; });
    return found == slows.end() ? nullptr : &*found;
}

void Human::RemoveSlow(ObjectTag cause) {
    std::erase_if(slows, [&](ActiveSlow& slow) { return slow.Data.Agent == cause; });
}

// Ends slow effects whose time is over.
void Human::Update() {
    std::erase_if(slows, [](ActiveSlow& slow) {
        if (!slow.Data.HasTimeLimit()) return false;
        slow.Data.Duration -= Time::Delta();
        return slow.Data.Duration <= 0;
    });
}
