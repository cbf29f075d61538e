#include "engine/view/Particles.h"

#include <cmath>

COMPONENT(Particles)
static const bool allowsStyles = AllowStyles<Particles>(ComponentType::StyleAccess::AddsComponent);

namespace {
enum Purpose : unsigned { ItsLife, ItsSize, ItsWay, ItsStart, ItsSpeed, ItsSpin, ItsTurn };

// The same number from 0 to 1 for the same particle and purpose. Chance that the game could feel is not touched.
float Drawn(unsigned seed, Purpose purpose) {
    unsigned x = seed * 2654435761u + purpose * 40503u + 12345u;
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
    playing = true;
    started = GetClockFor(Owner()).Now;
    owed.assign(particles->Emitters.size(), 0);
    bursts = true;
    ResumeUpdates();
}

void Particles::Clear() {
    playing = bursts = false;
    grains.clear();
}

void Particles::SpawnParticle(const Emitter& spray, double birthTime) {
    grains.push_back({&spray, birthTime, Owner().WorldPosition(), ++count});
}

void Particles::Update() {
    if (!playing && !bursts && grains.empty()) return StopUpdates();
    auto [now, passed] = GetClockFor(Owner());
    std::erase_if(grains, [&](const Particle& g) { return now > g.Born + g.Of->Life.To; });
    if (Box* box = Get<Box>(); bursts && box) box->GetLayoutSize();  // by now the screen knows where it stands
    if (std::exchange(bursts, false))
        for (auto& spray : particles->Emitters) {
            long number = spray.Burst > 1 ? std::lround(float(spray.Burst) * CountFactor) : spray.Burst;
            for (long i = 0; i < number; i++) SpawnParticle(spray, started + spray.Delay);
        }
    if (!playing || !particles) return;
    bool more = false;
    for (size_t i = 0; i < owed.size(); i++) {
        const Emitter& spray = particles->Emitters[i];
        double age = now - started - spray.Delay;
        float length = spray.Time > 0 && Duration > 0 ? Duration : spray.Time;
        if (spray.Rate <= 0 || (length > 0 && age > length)) continue;
        more = true;
        if (age < 0) continue;
        for (owed[i] += spray.Rate * CountFactor * passed; owed[i] >= 1; owed[i]--) SpawnParticle(spray, now);
    }
    playing = more;
}

void Particles::Draw(const Rect& area, bool isGrey) {
    double now = GetClockFor(Owner()).Now;
    float unit = Get<Box>() ? 1 : PixelsPerUnit;  // of its object's space, in pixels
    for (auto& g : grains) {
        const Emitter& s = *g.Of;
        float age = float(now - g.Born), life = s.Life.GetValueAt(Drawn(g.Seed, ItsLife));
        if (age < 0 || age >= life) continue;
        float part = age / life, vary = s.Vary.GetValueAt(Drawn(g.Seed, ItsSize));
        Vec way = Vec{1, 0}.Rotated(s.Angle + (Drawn(g.Seed, ItsWay) - .5f) * s.Spread);
        float gone = s.Drag > 0 ? (1 - std::exp(-s.Drag * age)) / s.Drag : age;
        Vec at = way * (s.Around.GetValueAt(std::sqrt(Drawn(g.Seed, ItsStart))) +
                        s.Speed.GetValueAt(Drawn(g.Seed, ItsSpeed)) * gone);
        at.Y -= s.Gravity * age * age / 2;
        float turned =
            s.Spin.GetValueAt(Drawn(g.Seed, ItsSpin)) * age + (s.Spin.To != 0 ? 360 * Drawn(g.Seed, ItsTurn) : 0);
        if (s.Along) turned = (way * s.Speed.To - Vec{0, s.Gravity * age}).AngleDegrees();

        Vec since = s.Stay ? Owner().ToLocal(g.From).ToVec() * unit : Vec();
        Point middle = area.Center() + Vec{since.X, -since.Y} + Vec{at.X, -at.Y} * PixelsPerUnit;
        float size = s.Size.GetValueAt(part) * vary * PixelsPerUnit;
        DrawOptions look(Lerp(s.Color.Top, s.Color.Bottom, part));
        if (s.Tinted) look.Tint = look.Tint * ColorOf.MainColor();
        look.Glow = s.Glow;
        look.Grey = isGrey;
        Vec shape = s.Pic.Size() / std::max(1.f, std::max(s.Pic.Size().X, s.Pic.Size().Y));
        Renderer::TransformScope within(Transform::Create(middle, {1, 1}, -turned));
        s.Pic.Draw(Rect::FromCenter({}, shape * size), look);
    }
}
