#include "engine/view/Particles.h"

#include <cmath>

COMPONENT(Particles)
static const bool allowsStyles = SetStyleAccess<Particles>(ComponentType::StyleAccess::AddsComponent);

namespace {
enum class RandomValue : unsigned { Life, Size, Direction, StartDistance, Speed, Spin, StartRotation };

// Returns a pseudo-random number from 0 to 1, which is always the same for this particle. Does not affect the random
// numbers of the game.
float GetRandom(unsigned seed, RandomValue value) {
    unsigned x = seed * 2654435761u + unsigned(value) * 40503u + 12345u;
    x = (x ^ (x >> 15)) * 2246822519u;
    x = (x ^ (x >> 13)) * 3266489917u;
    return float((x ^ (x >> 16)) & 0xFFFFFF) / 0x1000000;
}
}  // namespace

void Particles::OnEnable() {
    if (!Waits) Play();
}

void Particles::Play() {
    if (!particles) return;
    isEmitting = true;
    startTime = GetAnimationClock(Owner()).Now;
    pendingCounts.assign(particles->Emitters.size(), 0);
    hasPendingBursts = true;
    ResumeUpdates();
}

void Particles::Clear() {
    isEmitting = hasPendingBursts = false;
    liveParticles.clear();
}

void Particles::SpawnParticle(const Emitter& emitter, double birthTime) {
    liveParticles.push_back({&emitter, birthTime, Owner().WorldPosition(), ++spawnCount});
}

void Particles::EmitBursts() {
    if (Box* box = GetComponent<Box>()) box->GetLayoutSize();  // updates the position of the object if necessary
    for (auto& emitter : particles->Emitters) {
        long count = emitter.Burst > 1 ? std::lround(float(emitter.Burst) * CountFactor) : emitter.Burst;
        for (long i = 0; i < count; i++) SpawnParticle(emitter, startTime + emitter.Delay);
    }
}

void Particles::Update() {
    if (!isEmitting && !hasPendingBursts && liveParticles.empty()) return StopUpdates();
    auto [now, delta] = GetAnimationClock(Owner());
    std::erase_if(liveParticles,
                  [&](const Particle& particle) { return now > particle.BirthTime + particle.Source->Life.To; });
    if (std::exchange(hasPendingBursts, false)) EmitBursts();
    if (!isEmitting || !particles) return;
    bool isAnyEmitterActive = false;
    for (size_t i = 0; i < pendingCounts.size(); i++) {
        const Emitter& emitter = particles->Emitters[i];
        double age = now - startTime - emitter.Delay;
        float duration = emitter.Time > 0 && Duration > 0 ? Duration : emitter.Time;
        bool hasEnded = duration > 0 && age > duration;
        if (emitter.Rate <= 0 || hasEnded) continue;
        isAnyEmitterActive = true;
        if (age < 0) continue;
        pendingCounts[i] += emitter.Rate * CountFactor * delta;
        for (; pendingCounts[i] >= 1; pendingCounts[i]--) SpawnParticle(emitter, now);
    }
    isEmitting = isAnyEmitterActive;
}

void Particles::Draw(const Rect& area, bool isGrey) {
    double now = GetAnimationClock(Owner()).Now;
    float pixelsPerLocalUnit = GetComponent<Box>() ? 1 : PixelsPerUnit;
    for (auto& particle : liveParticles) {
        const Emitter& emitter = *particle.Source;
        auto getRandom = [&](RandomValue value) { return GetRandom(particle.Seed, value); };
        float age = float(now - particle.BirthTime), life = emitter.Life.Interpolate(getRandom(RandomValue::Life));
        if (age < 0 || age >= life) continue;

        Vec direction = Vec{1, 0}.Rotated(emitter.Angle + (getRandom(RandomValue::Direction) - .5f) * emitter.Spread);
        float startDistance = emitter.Around.Interpolate(std::sqrt(getRandom(RandomValue::StartDistance)));
        // Drag slows the particle down exponentially.
        float effectiveAge = emitter.Drag > 0 ? (1 - std::exp(-emitter.Drag * age)) / emitter.Drag : age;
        Vec offset =
            direction * (startDistance + emitter.Speed.Interpolate(getRandom(RandomValue::Speed)) * effectiveAge);
        offset.Y -= emitter.Gravity * age * age / 2;

        float startRotation = emitter.Spin.To != 0 ? 360 * getRandom(RandomValue::StartRotation) : 0;
        float rotation = emitter.Spin.Interpolate(getRandom(RandomValue::Spin)) * age + startRotation;
        if (emitter.Along) rotation = (direction * emitter.Speed.To - Vec{0, emitter.Gravity * age}).AngleDegrees();

        Vec origin = emitter.Stay ? Owner().ToLocal(particle.BirthPosition).ToVec() * pixelsPerLocalUnit : Vec();
        Point center = area.Center() + Vec{origin.X, -origin.Y} + Vec{offset.X, -offset.Y} * PixelsPerUnit;
        float progress = age / life;
        float size =
            emitter.Size.Interpolate(progress) * emitter.Vary.Interpolate(getRandom(RandomValue::Size)) * PixelsPerUnit;
        Vec pictureSize = emitter.Pic.Size();
        Vec proportions = pictureSize / std::max(1.f, std::max(pictureSize.X, pictureSize.Y));

        DrawOptions options(Lerp(emitter.Color.Top, emitter.Color.Bottom, progress));
        if (emitter.Tinted) options.Tint = options.Tint * ColorOf.GetDominantColor();
        options.Glow = emitter.Glow;
        options.Grey = isGrey;
        Renderer::TransformScope transform(Transform::Create(center, {1, 1}, -rotation));
        emitter.Pic.Draw(Rect::FromCenter({}, proportions * size), options);
    }
}
