#pragma once
#include <deque>

#include "engine/pictures/Effect.h"
#include "engine/view/EffectVisual.h"

enum class ParticleLayer { BelowFighters, AboveFighters };
// Draws the particles of objects that have disappeared. Particles of objects with a negative SortingGroup::Order are
// below the fighters. Expects a transform from world coordinates, in pixels, to the screen.
void DrawRemainingParticles(ParticleLayer layer);

// Properties that all particles of an object have in common.
struct ParticleLook {
    Picture TintSource;
    Color Tone;
    float Opacity = 1;
    bool FadesInClearing = false;
    bool IsGrey = false;
    float SizeFactor = 1;
};

// Plays a particle effect at the position of its object. Example of a line in a template:
//
//     upgradeEffect   particles=Upgrade
class Particles : public EffectVisual {
public:
    const Effect* particles = nullptr;
    bool Waits = false;     // starts only when Play() is called, instead of each time the component is enabled
    float Duration = 0;     // replaces the duration of continuous emitters; 0 = the duration in the effect
    bool RealTime = false;  // plays in the world even while game time is paused; effects on screens always do
    bool Remains = false;   // whether existing particles stay in the world when the object disappears
    FIELDS(particles, Waits, Duration, RealTime, Remains)
    ACTIONS(Play, Stop, Clear)
    float CountFactor = 1;  // multiplies the number of particles, except for bursts of a single particle
    float SizeFactor = 1;   // multiplies the size of the particles, but not their distances
    Picture TintSource;     // picture whose main color tints the emitters with `Tinted`; empty = no tint

    struct Particle {
        const Emitter* Source;
        double BirthTime;
        Point BirthPosition;  // position in world coordinates
        unsigned Seed;
        float Angle;  // direction of movement in degrees
    };

    void Play();
    // Stops emitting particles. Existing particles remain until the end of their life.
    void Stop() { isEmitting = false; }
    // Stops emitting particles and removes the existing ones.
    void Clear();

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    Time::ClockReading GetClock() const;
    void EmitBursts();
    void EmitContinuousParticles(const Time::ClockReading& currentTime);
    bool HasEnded(const Emitter& emitter, double age) const;
    void RemoveDeadParticles(double now);
    Point GetBirthPosition(const Particle& particle, Point emitterPosition) const;
    ParticleLook GetLook(bool isGrey) const;
    void KeepParticlesInWorld();
    void SpawnBurst(const Emitter& emitter, unsigned seedOfStages);
    void SpawnParticle(const Emitter& emitter, double birthTime);

    bool isEmitting = false;
    // Whether to emit the bursts in the next step. Until then, the code that has created the object can move the
    // object.
    bool hasPendingBursts = false;
    double startTime = 0;
    std::vector<float> pendingCounts;  // for each emitter: the fraction of a particle that is left for the next step
    std::deque<Particle> liveParticles;
    unsigned spawnCount = 0;
};
