#pragma once
#include "engine/screen/Box.h"
#include "engine/world/Object.h"
#include "engine/world/Tween.h"
#include "framework/Events.h"

// Flashes the borders of the screen red at each hit on the hero, and plays a sound. Minor hits are silent until their
// total damage reaches a fraction of the hero's maximum health. The hero cries only after losing the same fraction, so
// that the cry remains a warning. Other hits sound like a scratch.
class UIRedFlash : public Component {
public:
    Box* content = nullptr;
    FIELDS(content)

protected:
    void OnWake() override;

private:
    void OnHeroHit(const HeroHitData& hit);
    void PlayHitSound();
    Routine FlashScreenBorders();
    // Damage since the last sound and since the last cry, as fractions of the maximum health.
    float damageSinceReaction = 0, damageSinceCry = 0;
    double nextScratchTime = 0;  // game time before which scratches are silent
};

// Makes the borders of the screen pulse to the sound of a heartbeat while the hero's health is low. The pulse gets
// faster as the health drops.
class UILowHealth : public Component {
public:
    Box* content = nullptr;
    FIELDS(content)
    static constexpr float LowHealth = .25f;  // fraction of the maximum health below which the borders turn red

protected:
    void Update() override;

private:
    // Advances the pulse. `relativeHealth` is the hero's health as a fraction of the health at which the effect starts.
    void AnimateHeartbeat(float relativeHealth);

    float heartbeatProgress = 1;  // progress of the current heartbeat; 1 starts the next heartbeat
};

// Covers the borders of the screen with frost while the enemies are frozen.
class UIFreeze : public Component {
public:
    Object* content = nullptr;
    FIELDS(content)

protected:
    void Update() override;
};

// Flashes the whole screen when a nuclear bomb explodes.
class UINuclear : public Component {
public:
    Object* content = nullptr;
    float fxLiveTime = .8f;  // seconds
    FIELDS(content, fxLiveTime)

protected:
    void OnWake() override;

private:
    void OnNuclearExplosion();
};
