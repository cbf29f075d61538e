#pragma once
#include "battle/fight/Strike.h"
#include "framework/TimingTag.h"

// A beam that starts at its object and points in the direction of the object's rotation. It strikes repeatedly while it
// is active.
class StraightXRay : public Component, public Strike {
public:
    Vec Size{7, .7f};
    float StrikeInterval = .4f;   // seconds between two strikes
    bool StrikesOnEntry = false;  // whether new targets are struck as soon as they touch the beam
    FIELDS(Size, StrikeInterval, StrikesOnEntry)

    // Copies the effects of `strike` into this beam and starts the attack. The caller can still change the effects
    // later, for example by setting `beam.Burn`. The beam pauses when routines with `tag` are paused.
    void StartBeam(const Strike& strike, const Tag& tag = {});
    // Starts a beam that pauses with the battle.
    void StartPausableBeam(const Strike& strike) { StartBeam(strike, TimingTag::Update); }
    // Keeps the beam pointed at a target. If the target disappears, the beam points at the target's last position.
    // Without a target, the beam points at `fallbackPosition`.
    void Follow(Ref<Collider> target, Point fallbackPosition) { Run(AimContinuously(target, fallbackPosition)); }

private:
    Routine AimContinuously(Ref<Collider> target, Point fallbackPosition);
    Routine StrikeRepeatedly();
    std::vector<Collider*> FindTargetsInBeam() const;
    void StrikeAll(const std::vector<Collider*>& targets) const;
};
