// The scene of a preview clip in which a hero or pet attacks several dummies, one after the other.
#include "engine/screen/Image.h"
#include "engine/sound/Sound.h"
#include "engine/view/Particles.h"
#include "engine/view/Puppet.h"
#include "panels/video/VideoClip.h"

// How an attack reaches the dummy. Thrown attacks fly in an arc. Falling attacks come from the sky. A beam is a ray
// that stays for a moment.
ENUM(ShotPath, Straight, Thrown, Falling, Beam)

namespace {
// Timeline of an attack, in seconds. At ShootTime, the actor starts to move. At LaunchTime, the missile or beam
// appears. At ImpactTime, it disappears, and the actor relaxes until the next attack. Missiles hit the dummy at
// ImpactTime, beams as soon as they have grown to their full length.
constexpr float ShootTime = .1f, LaunchTime = .35f, ImpactTime = .7f, AttackDuration = .95f;
constexpr float BeamGrowDuration = .1f;
// pixels
constexpr float ArcHeight = 150, BeamWidth = 46;
constexpr Vec Muzzle{80, 10}, Sky{-220, -380};
constexpr float Volume = .4f;

Point GetPosition(const Component& component) {
    const Box& box = *component.GetComponent<Box>();
    return {box.X, box.Y};
}

class TargetPractice : public Component, public IClipScene {
public:
    Puppet* actor = nullptr;
    Object* dummies = nullptr;  // one puppet for each dummy, with the particles of a hit as children
    Image* missile = nullptr;
    ShotPath path = ShotPath::Straight;
    float whirl = 0;  // degrees that the missile turns during its flight; 0 = it points in the direction of flight
    std::string noise;
    FIELDS(actor, dummies, missile, path, whirl, noise)

    float GetLength() const override { return AttackDuration * float(dummies->Children().size()); }

    void Advance(float startTime, float endTime) override {
        const size_t lastAttack = dummies->Children().size() - 1;
        const size_t currentAttack = std::min(size_t(endTime / AttackDuration), lastAttack);
        const float attackStart = AttackDuration * float(currentAttack);
        Puppet& dummy = *dummies->Children()[currentAttack]->GetComponent<Puppet>();
        auto happensInThisStep = [&](float timeInAttack) {
            const float time = attackStart + timeInAttack;
            return startTime <= time && time < endTime;
        };
        if (happensInThisStep(ShootTime)) actor->Play("Shoot");
        if (happensInThisStep(LaunchTime)) Sound::Play(noise, Volume);
        if (happensInThisStep(GetHitTime())) Hit(dummy);
        if (happensInThisStep(ImpactTime)) actor->PlayLooping("Idle");
        ShowMissile(GetPosition(dummy), endTime - attackStart);
    }

private:
    // Returns the time of the attack at which the dummy is hit.
    float GetHitTime() const {
        const bool isBeam = path == ShotPath::Beam;
        return isBeam ? LaunchTime + BeamGrowDuration : ImpactTime;
    }

    static void Hit(Puppet& dummy) {
        dummy.Flash();
        dummy.Play("Hit");
        for (Particles* burst : dummy.Owner().FindComponentsInChildren<Particles>()) burst->Play();
    }

    void ShowMissile(Point target, float timeInAttack) {
        const bool isFlying = LaunchTime <= timeInAttack && timeInAttack < ImpactTime;
        missile->Owner().SetActive(isFlying);
        if (!isFlying) return;
        const Point start = path == ShotPath::Falling ? target + Sky : GetPosition(*actor) + Muzzle;
        const Vec offset = target - start;
        const float flightTime = timeInAttack - LaunchTime;
        if (path == ShotPath::Beam) ShowBeam(start, offset * std::min(1.f, flightTime / BeamGrowDuration));
        else ShowFlight(start, offset, flightTime / (ImpactTime - LaunchTime));
    }

    void ShowBeam(Point start, Vec offset) {
        missile->Stretch = true;
        missile->GetComponent<Box>()->Size = {offset.Length(), BeamWidth};
        PlaceMissile(start + offset * .5f, -offset.AngleDegrees());
    }

    void ShowFlight(Point start, Vec offset, float progress) {
        const float height = path == ShotPath::Thrown ? ArcHeight * 4 * progress * (1 - progress) : 0;
        const bool isRotating = whirl != 0;
        const float rotation = isRotating ? -whirl * progress : -offset.AngleDegrees();
        PlaceMissile(start + offset * progress - Vec{0, height}, rotation);
    }

    void PlaceMissile(Point position, float degrees) {
        missile->GetComponent<Box>()->X = position.X;
        missile->GetComponent<Box>()->Y = position.Y;
        missile->Owner().Rotation = degrees;
    }
};
COMPONENT(TargetPractice);
}  // namespace
