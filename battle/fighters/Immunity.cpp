// How a hero becomes immune to hits: for a while after a hit or a revival, or for as long as the rules of the battle
// want it.
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"

// The tag lets the immunity expire even while the hero's other routines are paused. Otherwise, a hero that blinks could
// stay transparent for the whole pause.
void Hero::StartImmunity(float duration) { Run(immunity, StayImmuneAndBlink(duration), GetLifetimeRoutineTag()); }

void Hero::StartImmunityWithoutBlinking(float duration) {
    Run(immunity, StayImmune(duration), GetLifetimeRoutineTag());
}

Routine Hero::StayImmuneAndBlink(float duration) {
    constexpr double blinkInterval = .15;  // seconds
    ScopedHold immunityHold = Immune.SetTemporarily();
    const double endTime = Time::Now() + duration;
    ScopedHold transparency;
    for (bool isTransparent = true; !Time::HasReached(endTime); isTransparent = !isTransparent) {
        transparency = isTransparent ? GetFigure()->MakeTransparent() : ScopedHold();
        co_await Seconds(std::min(blinkInterval, endTime - Time::Now()));
    }
}

Routine Hero::StayImmune(float duration) {
    if (duration <= 0) co_return;
    ScopedHold immunityHold = Immune.SetTemporarily();
    ScopedHold transparency = GetFigure()->MakeTransparent();
    co_await Seconds(duration);
}

// Unlike the other kinds of immunity, this protection also stops the healing of a standing hero.
ScopedHold Hero::MakeInvulnerable() {
    heal.Kill();
    std::vector<ScopedHold> holds;
    holds.push_back(Immune.SetTemporarily());
    holds.push_back(protection.SetTemporarily());
    if (Status == HumanStatus::Idle) StartHealing();  // the new routine first waits for the end of the protection
    return ScopedHold(std::move(holds));
}
