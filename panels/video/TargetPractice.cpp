// The scene of a clip: a hero or pet attacks one dummy after the other.
#include "engine/screen/Image.h"
#include "engine/sound/Sound.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "panels/video/VideoClip.h"

// How an attack reaches its dummy: straight, in an arc, out of the sky, or as a ray that stays for a while.
ENUM(ShotPath, Straight, Thrown, Falling, Beam)

namespace {
// The moments of a turn, in seconds.
constexpr float WindsUp = .1f, Leaves = .35f, Arrives = .7f, EventPeriod = .95f;
constexpr float BeamGrows = .1f;
// In pixels.
constexpr float ArcHeight = 150, BeamWidth = 46;
constexpr Vec Muzzle{80, 10}, Sky{-220, -380};
constexpr float Quietly = .4f;

Point PlaceOf(const Component& part) { return {part.Get<Box>()->X, part.Get<Box>()->Y}; }

class TargetPractice : public Component, public IClipScene {
public:
    Puppet* actor = nullptr;
    Object* dummies = nullptr;  // each a puppet, with the particles of a hit below it
    Image* missile = nullptr;
    ShotPath path = ShotPath::Straight;
    float whirl = 0;  // degrees that the missile turns on its way; 0: it points where it flies
    std::string noise;
    FIELDS(actor, dummies, missile, path, whirl, noise)

    float GetLength() const override { return EventPeriod * float(dummies->Children().size()); }

    void Advance(float startTime, float endTime) override {
        size_t turn = std::min(size_t(endTime / EventPeriod), dummies->Children().size() - 1);
        Puppet& dummy = *dummies->Children()[turn]->Get<Puppet>();
        float begin = EventPeriod * float(turn);
        auto comes = [&](float moment) { return startTime <= begin + moment && begin + moment < endTime; };
        if (comes(WindsUp)) actor->Play("Shoot");
        if (comes(Leaves)) Sound::Play(noise, Quietly);
        if (comes(path == ShotPath::Beam ? Leaves + BeamGrows : Arrives)) Hit(dummy);
        if (comes(Arrives)) actor->Play("Idle", true);
        ShowMissile(PlaceOf(dummy), endTime - begin);
    }

private:
    static void Hit(Puppet& dummy) {
        dummy.Flash();
        dummy.Play("Hit");
        for (Particles* burst : dummy.Owner().FindAllInChildren<Particles>()) burst->Play();
    }

    void ShowMissile(Point target, float moment) {
        missile->Owner().SetActive(Leaves <= moment && moment < Arrives);
        if (!missile->Owner().IsSelfActive()) return;
        Point start = path == ShotPath::Falling ? target + Sky : PlaceOf(*actor) + Muzzle;
        Vec way = target - start;
        if (path == ShotPath::Beam) ShowBeam(start, way * std::min(1.f, (moment - Leaves) / BeamGrows));
        else ShowFlight(start, way, (moment - Leaves) / (Arrives - Leaves));
    }

    void ShowBeam(Point start, Vec way) {
        missile->Stretch = true;
        missile->Get<Box>()->Size = {way.Length(), BeamWidth};
        Put(start + way * .5f, -way.AngleDegrees());
    }

    void ShowFlight(Point start, Vec way, float part) {
        float height = path == ShotPath::Thrown ? ArcHeight * 4 * part * (1 - part) : 0;
        Put(start + way * part - Vec{0, height}, whirl != 0 ? -whirl * part : -way.AngleDegrees());
    }

    void Put(Point place, float degrees) {
        missile->Get<Box>()->X = place.X;
        missile->Get<Box>()->Y = place.Y;
        missile->Owner().Rotation = degrees;
    }
};
COMPONENT(TargetPractice)
}  // namespace
