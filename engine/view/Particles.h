#pragma once
#include <deque>

#include "engine/pictures/Effect.h"
#include "engine/screen/Visual.h"

// Lets an effect happen where its object is.
//
//     upgradeEffect   particles=Upgrade
class Particles : public Visual {
public:
    const Effect* particles = nullptr;
    bool Waits = false;  // for Play, instead of starting whenever it is switched on
    float Duration = 0;  // how long streams last, if the effect is not to say so
    FIELDS(particles, Waits, Duration)
    ACTIONS(Play, Stop, Clear)
    float CountFactor = 1;  // times as many as the effect says; what comes alone stays alone
    Picture ColorOf;        // gives tinted sprays their color; none = they stay as they are

    void Play();
    // No more come; those that are there live on.
    void Stop() { playing = false; }
    void Clear();

    void Draw(const Rect& area, bool isGrey) override;

protected:
    void OnEnable() override;
    void OnDisable() override { Clear(); }
    void Update() override;

private:
    struct Particle {
        const Emitter* Of;
        double Born;
        Point From;  // in the world
        unsigned Seed;
    };
    void SpawnParticle(const Emitter& spray, double birthTime);

    bool playing = false;
    bool bursts = false;  // at the next step: whoever made the object has put it in its place by then
    double started = 0;
    std::vector<float> owed;  // particles of each spray, in parts
    std::deque<Particle> grains;
    unsigned count = 0;
};
