#include "engine/view/Particles.h"

#include <cmath>
#include <map>

#include "engine/pictures/ColoredPicture.h"
#include "engine/view/Clearing.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/GroundLiquid.h"
#include "engine/view/Ribbon.h"
#include "engine/view/Slash.h"
#include "engine/world/World.h"

COMPONENT(Particles);
STYLE_ACCESS(Particles, AddsComponent);

namespace {
enum class RandomValue : unsigned { Life, Size, Direction, StartDistance, Speed, Spin, StartRotation };

// Returns a pseudo-random number from 0 to 1. The same arguments always give the same number. Does not affect the
// random numbers of the game.
float GetRandom(unsigned seed, RandomValue value) {
    unsigned hash = seed * 2654435761u + unsigned(value) * 40503u + 12345u;
    hash = (hash ^ (hash >> 15)) * 2246822519u;
    hash = (hash ^ (hash >> 13)) * 3266489917u;
    return float((hash ^ (hash >> 16)) & 0xFFFFFF) / 0x1000000;
}
}  // namespace

Time::ClockReading Particles::GetClock() const { return RealTime ? Time::GetRealClock() : GetAnimationTime(Owner()); }

void Particles::OnEnable() {
    if (!Waits) Play();
}

void Particles::Play() {
    if (!particles) return;
    isEmitting = true;
    startTime = GetClock().Now;
    pendingCounts.assign(particles->Emitters.size(), 0);
    hasPendingBursts = true;
    ResumeUpdates();
}

void Particles::Clear() {
    isEmitting = false;
    hasPendingBursts = false;
    liveParticles.clear();
}

void Particles::SpawnParticle(const Emitter& emitter, double birthTime) {
    spawnCount++;
    const float randomAngle = (GetRandom(spawnCount, RandomValue::Direction) - .5f) * emitter.Spread;
    liveParticles.push_back({&emitter, birthTime, Owner().WorldPosition(), spawnCount, emitter.Angle + randomAngle});
}

// Returns the direction of a particle in an even ring. The first particle is at the back. The others follow in turn on
// both sides, so that each of them is drawn in front of the ones before it.
static float GetAngleInRing(long index, long count) {
    constexpr float back = 90;
    const float side = index % 2 ? 1.f : -1.f;
    return back + side * 360 * float((index + 1) / 2) / float(count);
}

// `seedOfStages` is the seed of single particles. Several of them can be the stages of one shape, so they have the same
// rotation.
void Particles::SpawnBurst(const Emitter& emitter, unsigned seedOfStages) {
    const long count = emitter.Burst > 1 ? std::lround(float(emitter.Burst) * CountFactor) : emitter.Burst;
    for (long i = 0; i < count; i++) {
        SpawnParticle(emitter, startTime + emitter.Delay);
        if (emitter.Burst == 1) liveParticles.back().Seed = seedOfStages;
        if (emitter.Even) liveParticles.back().Angle = GetAngleInRing(i, count);
    }
}

void Particles::EmitBursts() {
    hasPendingBursts = false;
    if (Box* box = GetComponent<Box>()) box->GetLayoutSize();  // updates the position of the object if necessary
    spawnCount += unsigned(std::abs(Owner().WorldPosition().X) * 1000);  // turns copies at other places differently
    const unsigned seedOfStages = ++spawnCount;
    for (auto& emitter : particles->Emitters) SpawnBurst(emitter, seedOfStages);
}

void Particles::Update() {
    const bool isIdle = !isEmitting && !hasPendingBursts && liveParticles.empty();
    if (isIdle) {
        StopUpdates();
        return;
    }
    const Time::ClockReading clock = GetClock();
    RemoveDeadParticles(clock.Now);
    if (hasPendingBursts) EmitBursts();
    const bool hasEffect = particles != nullptr;
    if (isEmitting && hasEffect) EmitContinuousParticles(clock);
}

// Removes the particles that have reached the maximum lifetime of their emitter. Particles with a shorter lifetime were
// already invisible before.
void Particles::RemoveDeadParticles(double now) {
    std::erase_if(liveParticles, [now](const Particle& particle) {
        const float maxLifetime = particle.Source->Life.To;
        return now > particle.BirthTime + maxLifetime;
    });
}

// Emits the particles of this step. Stops emitting if the durations of all emitters have passed.
void Particles::EmitContinuousParticles(const Time::ClockReading& currentTime) {
    bool isAnyEmitterActive = false;
    for (size_t i = 0; i < pendingCounts.size(); i++) {
        const Emitter& emitter = particles->Emitters[i];
        const double age = currentTime.Now - startTime - emitter.Delay;
        const bool hasStarted = age >= 0, isContinuous = emitter.Rate > 0;
        if (!isContinuous || HasEnded(emitter, age)) continue;
        isAnyEmitterActive = true;
        float& pendingCount = pendingCounts[i];
        if (hasStarted) pendingCount += emitter.Rate * CountFactor * currentTime.Delta;
        for (; pendingCount >= 1; pendingCount--) SpawnParticle(emitter, currentTime.Now);
    }
    isEmitting = isAnyEmitterActive;
}

bool Particles::HasEnded(const Emitter& emitter, double age) const {
    bool isEndless = emitter.Time <= 0;
    float duration = Duration > 0 ? Duration : emitter.Time;
    return !isEndless && age > duration;
}

namespace {
// Converts between world directions, in which the y axis points up, and screen directions, in which it points down.
Vec FlipVertically(Vec vec) { return {vec.X, -vec.Y}; }

// Returns the distance that a particle has moved from the center of its emitter, in world units.
float GetTravelledDistance(const Emitter& emitter, unsigned seed, float age) {
    float startDistance = emitter.Around.Interpolate(std::sqrt(GetRandom(seed, RandomValue::StartDistance)));
    float speed = emitter.Speed.Interpolate(GetRandom(seed, RandomValue::Speed));
    // Drag slows the particle down exponentially.
    float effectiveAge = emitter.Drag > 0 ? (1 - std::exp(-emitter.Drag * age)) / emitter.Drag : age;
    return startDistance + speed * effectiveAge;
}

// Returns the rotation in degrees. `direction` is the direction in which the particle started.
float GetRotation(const Emitter& emitter, unsigned seed, float age, Vec direction) {
    if (emitter.Along) {
        Vec velocity = direction * emitter.Speed.To - Vec{0, emitter.Gravity * age};
        return velocity.AngleDegrees();
    }
    float startRotation = emitter.Spin.To != 0 ? 360 * GetRandom(seed, RandomValue::StartRotation) : 0;
    if (emitter.Even) startRotation -= emitter.Lean * direction.X;
    return emitter.Spin.Interpolate(GetRandom(seed, RandomValue::Spin)) * age + startRotation;
}

// Returns the length of the longer side in pixels. `progress` is the elapsed fraction of the particle's life.
float GetLongerSide(const Emitter& emitter, unsigned seed, float progress) {
    float sizeFactor = emitter.Vary.Interpolate(GetRandom(seed, RandomValue::Size));
    constexpr float popExponent = 6;  // 90 % of the growth take place in the first third of a particle's life
    float growth = emitter.Pop ? 1 - std::pow(1 - progress, popExponent) : progress;
    return emitter.Size.Interpolate(growth) * sizeFactor * PixelsPerUnit;
}

Vec GetPictureSize(const Picture& picture, float longerSide) {
    Vec originalSize = picture.Size();
    Vec proportions = originalSize / std::max({1.f, originalSize.X, originalSize.Y});
    return proportions * longerSide;
}

// Returns a bright color with the same hue.
Color MakeBright(Color color) {
    constexpr float whiteness = .2f, minBrightness = .01f;
    constexpr Color white;
    const float brightness = std::max({color.R, color.G, color.B, minBrightness});
    return Lerp({color.R / brightness, color.G / brightness, color.B / brightness, color.A}, white, whiteness);
}

DrawOptions GetDrawOptions(const Emitter& emitter, float progress, const ParticleLook& look) {
    DrawOptions options;
    constexpr float popFadeStart = .7f;  // fraction of a particle's life
    float fading = emitter.Pop ? std::max(0.f, progress - popFadeStart) / (1 - popFadeStart) : progress;
    options.Tint = Lerp(emitter.Color.Top, emitter.Color.Bottom, fading);
    if (emitter.Tinted) options.Tint = options.Tint * MakeBright(look.TintSource.GetDominantColor());
    options.Tint.A *= look.Opacity;
    options.Glow = emitter.Glow;
    options.Grey = look.IsGrey;
    options.Tint = ApplyTone(look.Tone, options.Tint);
    return options;
}

// Returns the remaining share of a particle's size while the particle shrinks at the end of its life, and 1 before.
float GetShareOfSize(const Emitter& emitter, float remainingTime) {
    return emitter.Shrink > 0 ? std::min(1.f, remainingTime / emitter.Shrink) : 1;
}

// Draws a part of a ring. It becomes thinner, or transparent, at the end of its life.
void DrawArcParticle(const Emitter& emitter, float diameter, float progress, float shareOfSize, Color color) {
    constexpr float fadeStart = .7f;  // fraction of a particle's life
    const float alpha = emitter.Shrink > 0 ? color.A : color.A * std::min(1.f, (1 - progress) / (1 - fadeStart));
    const float thickness = emitter.Thick.Interpolate(progress) * shareOfSize * PixelsPerUnit;
    const Arc arc{.Radius = diameter / 2, .Thickness = thickness, .StartAngle = -emitter.Arc / 2, .Sweep = emitter.Arc};
    DrawArc({}, arc, color.WithAlpha(alpha));
}

// Draws the trace of a blade.
void DrawSlashParticle(const Emitter& emitter, float diameter, float age, float lifetime, const ParticleLook& look) {
    const auto adjust = [&look](Color color) { return ApplyTone(look.Tone, color.WithAlpha(color.A * look.Opacity)); };
    DrawSlash({.Radius = diameter / 2,
               .Thickness = emitter.Thick.From * look.SizeFactor * PixelsPerUnit,
               .Sweep = emitter.Arc,
               .Light = adjust(emitter.Color.Top),
               .Strong = adjust(emitter.Color.Bottom),
               .Deep = adjust(emitter.Streaks),
               .Age = age,
               .Life = lifetime,
               .EndDuration = emitter.Shrink});
}

// Returns the picture in shades of `tone`. Remembers the results, because there are hundreds of particles in a frame.
Picture GetTonedPicture(const Picture& picture, Color tone) {
    if (tone.A <= 0) return picture;
    using Key = std::tuple<const std::string*, float, float, float>;
    static std::map<Key, Picture> tonedPictures;
    const auto [entry, isNew] = tonedPictures.try_emplace(Key{&picture.Name(), tone.R, tone.G, tone.B});
    if (isNew) entry->second = GetColoredPicture(picture, {.Outline = {0, tone}});
    return entry->second;
}

// Draws a particle if it is alive at the time `now`. `birthPosition` is the start of its movement, in pixels.
void DrawParticle(const Particles::Particle& particle, Point birthPosition, double now, const ParticleLook& look) {
    const Emitter& emitter = *particle.Source;
    const float age = float(now - particle.BirthTime);
    const float lifetime = emitter.Life.Interpolate(GetRandom(particle.Seed, RandomValue::Life));
    const bool isAlive = age >= 0 && age < lifetime;
    if (!isAlive) return;

    const Vec direction = Vec{1, 0}.Rotated(particle.Angle);
    const Vec fall{0, emitter.Gravity * age * age / 2};
    const Vec offset = direction * GetTravelledDistance(emitter, particle.Seed, age) - fall;
    const Point position = birthPosition + FlipVertically(offset) * PixelsPerUnit;
    const float rotation = GetRotation(emitter, particle.Seed, age, direction);

    const float progress = age / lifetime;
    Renderer::TransformScope transform(Transform::Create(position, {1, 1}, -rotation));
    const float longerSide = GetLongerSide(emitter, particle.Seed, progress) * look.SizeFactor;
    const DrawOptions options = GetDrawOptions(emitter, progress, look);
    const float shareOfSize = GetShareOfSize(emitter, lifetime - age);
    const bool isArc = emitter.Arc > 0, isSlash = isArc && emitter.Streaks.A > 0;
    if (isSlash) {
        DrawSlashParticle(emitter, longerSide, age, lifetime, look);
        return;
    }
    if (isArc) {
        DrawArcParticle(emitter, longerSide, progress, shareOfSize, options.Tint);
        return;
    }
    const std::optional<::Color> liquid = emitter.Wet ? FindLiquidAt({}) : std::nullopt;
    const Picture picture = GetTonedPicture(liquid && !IsLava(*liquid) ? emitter.Wet : emitter.Pic, look.Tone);
    picture.Draw(Rect::FromCenter({}, GetPictureSize(picture, longerSide * shareOfSize)), options);
}

// A particle whose object has disappeared.
struct RemainingParticle {
    Particles::Particle Data;
    Point LocalBirthPosition;  // in pixels, relative to the object
    Transform ObjectToWorld;   // the last transform of the object, in pixels
    ParticleLook Look;
    ParticleLayer Layer;
    Ref<Object> Scene;
};
std::vector<RemainingParticle> remainingParticles;

void RemoveExpiredParticles() {
    const double now = Time::Now();
    std::erase_if(remainingParticles, [now](const RemainingParticle& particle) {
        return !particle.Scene || now > particle.Data.BirthTime + particle.Data.Source->Life.To;
    });
}
}  // namespace

void DrawRemainingParticles(ParticleLayer layer) {
    RemoveExpiredParticles();
    const double now = Time::Now();
    const AttackLayer attackLayer =
        layer == ParticleLayer::BelowFighters ? AttackLayer::Ground : AttackLayer::AboveFighters;
    for (const RemainingParticle& particle : remainingParticles) {
        if (particle.Layer != layer) continue;
        const ClearingScope clearing(particle.Look.FadesInClearing, attackLayer);
        Renderer::TransformScope transform(particle.ObjectToWorld);
        DrawParticle(particle.Data, particle.LocalBirthPosition, now, particle.Look);
    }
}

void Particles::OnDisable() {
    if (Remains) KeepParticlesInWorld();
    Clear();
}

void Particles::KeepParticlesInWorld() {
    RemoveExpiredParticles();  // limits their number while nothing is drawn
    if (hasPendingBursts) EmitBursts();
    const Point position = Owner().WorldPosition();
    const Transform objectToWorld = Transform::Create({position.X * PixelsPerUnit, -position.Y * PixelsPerUnit},
                                                      Owner().WorldScale(), -Owner().WorldRotation());
    const ParticleLook look = GetLook(/*isGrey=*/false);
    const auto* sorting = GetComponent<SortingGroup>();
    const auto layer = sorting && sorting->Order < 0 ? ParticleLayer::BelowFighters : ParticleLayer::AboveFighters;
    for (const Particle& particle : liveParticles)
        if (particle.Source->Stay)
            remainingParticles.push_back(
                {particle, GetBirthPosition(particle, {}), objectToWorld, look, layer, World::GetScene()});
}

ParticleLook Particles::GetLook(bool isGrey) const {
    return {.TintSource = TintSource,
            .Tone = Tone,
            .Opacity = Opacity,
            .FadesInClearing = FadesInClearing,
            .IsGrey = isGrey,
            .SizeFactor = SizeFactor};
}

void Particles::Draw(const Rect& area, bool isGrey) {
    const double now = GetClock().Now;
    const ParticleLook look = GetLook(isGrey);
    for (const Particle& particle : liveParticles)
        DrawParticle(particle, GetBirthPosition(particle, area.Center()), now, look);
}

// Returns the position in pixels at which the movement of a particle starts.
Point Particles::GetBirthPosition(const Particle& particle, Point emitterPosition) const {
    const bool followsEmitter = !particle.Source->Stay;
    if (followsEmitter) return emitterPosition;
    const bool isOnScreen = GetComponent<Box>() != nullptr;  // the coordinates of boxes are already in pixels
    const float pixelsPerLocalUnit = isOnScreen ? 1 : PixelsPerUnit;
    const Vec offset = Owner().ToLocal(particle.BirthPosition).ToVec() * pixelsPerLocalUnit;
    return emitterPosition + FlipVertically(offset);
}
