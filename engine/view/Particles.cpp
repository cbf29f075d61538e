#include "engine/view/Particles.h"

#include <cmath>

COMPONENT(Particles)
static const bool isOpen = OpenToStyles<Particles>(ComponentType::Open::Makes);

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
    started = PaceOf(Owner()).Now;
    owed.assign(particles->Sprays.size(), 0);
    bursts = true;
    GoOn();
}

void Particles::Clear() {
    playing = bursts = false;
    grains.clear();
}

void Particles::Bear(const Spray& spray, double born) {
    grains.push_back({&spray, born, Owner().WorldPosition(), ++count});
}

void Particles::Update() {
    if (!playing && !bursts && grains.empty()) return Rest();
    auto [now, passed] = PaceOf(Owner());
    std::erase_if(grains, [&](const Grain& g) { return now > g.Born + g.Of->Life.To; });
    if (Box* box = Get<Box>(); bursts && box) box->Extent();  // by now the screen knows where it stands
    if (std::exchange(bursts, false))
        for (auto& spray : particles->Sprays) {
            long number = spray.Burst > 1 ? std::lround(float(spray.Burst) * Plenty) : spray.Burst;
            for (long i = 0; i < number; i++) Bear(spray, started + spray.Delay);
        }
    if (!playing || !particles) return;
    bool more = false;
    for (size_t i = 0; i < owed.size(); i++) {
        const Spray& spray = particles->Sprays[i];
        double age = now - started - spray.Delay;
        float length = spray.Time > 0 && Duration > 0 ? Duration : spray.Time;
        if (spray.Rate <= 0 || (length > 0 && age > length)) continue;
        more = true;
        if (age < 0) continue;
        for (owed[i] += spray.Rate * Plenty * passed; owed[i] >= 1; owed[i]--) Bear(spray, now);
    }
    playing = more;
}

void Particles::Draw(const Rect& area, bool grey) {
    double now = PaceOf(Owner()).Now;
    float unit = Get<Box>() ? 1 : PixelsPerUnit;  // of its object's space, in pixels
    for (auto& g : grains) {
        const Spray& s = *g.Of;
        float age = float(now - g.Born), life = s.Life.At(Drawn(g.Seed, ItsLife));
        if (age < 0 || age >= life) continue;
        float part = age / life, vary = s.Vary.At(Drawn(g.Seed, ItsSize));
        Vec way = Vec{1, 0}.Turned(s.Angle + (Drawn(g.Seed, ItsWay) - .5f) * s.Spread);
        float gone = s.Drag > 0 ? (1 - std::exp(-s.Drag * age)) / s.Drag : age;
        Vec at = way * (s.Around.At(std::sqrt(Drawn(g.Seed, ItsStart))) + s.Speed.At(Drawn(g.Seed, ItsSpeed)) * gone);
        at.Y -= s.Gravity * age * age / 2;
        float turned = s.Spin.At(Drawn(g.Seed, ItsSpin)) * age + (s.Spin.To != 0 ? 360 * Drawn(g.Seed, ItsTurn) : 0);
        if (s.Along) turned = (way * s.Speed.To - Vec{0, s.Gravity * age}).Degrees();

        Vec since = s.Stay ? Owner().ToLocal(g.From).FromOrigin() * unit : Vec();
        Point middle = area.Center() + Vec{since.X, -since.Y} + Vec{at.X, -at.Y} * PixelsPerUnit;
        float size = s.Size.At(part) * vary * PixelsPerUnit;
        Look look(Lerp(s.Color.Top, s.Color.Bottom, part));
        if (s.Tinted) look.Tint = look.Tint * ColorOf.MainColor();
        look.Glow = s.Glow;
        look.Grey = grey;
        Vec shape = s.Pic.Size() / std::max(1.f, std::max(s.Pic.Size().X, s.Pic.Size().Y));
        Draw::Within within(Space::At(middle, {1, 1}, -turned));
        s.Pic.Draw(Rect::Around({}, shape * size), look);
    }
}
