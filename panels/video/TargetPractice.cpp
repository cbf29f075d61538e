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
// Timeline of an attack, in seconds. First, the actor starts to move. Then the missile or beam appears, and later
// disappears. The actor relaxes until the next attack. Missiles hit the dummy when they disappear, beams as soon as
// they have grown to their full length.
constexpr float ActorStartTime = .1f, MissileStartTime = .35f, MissileEndTime = .7f, AttackDuration = .95f;
constexpr float BeamGrowDuration = .1f;

// Distances, in pixels.
constexpr float ArcHeight = 150, BeamWidth = 46;
constexpr Vec MuzzleOffset{80, 10};   // from the actor to the start of a missile
constexpr Vec SkyOffset{-220, -380};  // from the dummy to the start of a falling missile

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
    float turnAngle = 0;  // degrees that the missile turns during its flight; 0 = it points in the direction of flight
    std::string sound;
    FIELDS(actor, dummies, missile, path, turnAngle, sound)

    float GetLength() const override { return AttackDuration * float(dummies->Children().size()); }

    // Plays everything that happens from `startTime` until just before `endTime`, and shows the moment `endTime`. The
    // period is only one step of the game, so it is enough to look at the current attack.
    void Advance(float startTime, float endTime) override {
        const auto& targets = dummies->Children();
        const size_t currentAttack = std::min(size_t(endTime / AttackDuration), targets.size() - 1);
        const float attackStart = AttackDuration * float(currentAttack);
        Puppet& target = *targets[currentAttack]->GetComponent<Puppet>();
        auto isReached = [&](float timeInAttack) {
            const float time = attackStart + timeInAttack;
            return startTime <= time && time < endTime;
        };
        if (isReached(ActorStartTime)) actor->Play("Shoot");
        if (isReached(MissileStartTime)) Sound::Play(sound, Volume);
        if (isReached(GetTargetHitTime())) Hit(target);
        if (isReached(MissileEndTime)) actor->PlayLooping("Idle");
        ShowMissile(GetPosition(target), endTime - attackStart);
    }

private:
    // Returns the time of the attack at which the dummy is hit.
    float GetTargetHitTime() const {
        const bool isBeam = path == ShotPath::Beam;
        return isBeam ? MissileStartTime + BeamGrowDuration : MissileEndTime;
    }

    static void Hit(Puppet& dummy) {
        dummy.Flash();
        dummy.Play("Hit");
        for (Particles* burst : dummy.Owner().FindComponentsInChildren<Particles>()) burst->Play();
    }

    // Shows the missile or beam at this time of the attack, or hides it.
    void ShowMissile(Point target, float timeInAttack) {
        const bool isFlying = MissileStartTime <= timeInAttack && timeInAttack < MissileEndTime;
        missile->Owner().SetActive(isFlying);
        if (!isFlying) return;
        const Point start = path == ShotPath::Falling ? target + SkyOffset : GetPosition(*actor) + MuzzleOffset;
        const Vec offset = target - start;
        const float flightTime = timeInAttack - MissileStartTime;
        if (path == ShotPath::Beam) ShowBeam(start, offset * std::min(1.f, flightTime / BeamGrowDuration));
        else ShowFlight(start, offset, flightTime / (MissileEndTime - MissileStartTime));
    }

    void ShowBeam(Point start, Vec offset) {
        missile->Stretch = true;
        missile->GetComponent<Box>()->Size = {offset.Length(), BeamWidth};
        PlaceMissile(start + offset * .5f, offset.AngleDegrees());
    }

    void ShowFlight(Point start, Vec offset, float progress) {
        const float arc = 4 * progress * (1 - progress);  // a parabola: 0 at both ends, and 1 in the middle
        const float height = path == ShotPath::Thrown ? ArcHeight * arc : 0;
        const bool isRotating = turnAngle != 0;
        const float angle = isRotating ? turnAngle * progress : offset.AngleDegrees();
        PlaceMissile(start + offset * progress - Vec{0, height}, angle);
    }

    // `clockwiseAngle` is in degrees. On the screen, the angles of vectors are clockwise, because Y points down. The
    // rotation of objects is counterclockwise.
    void PlaceMissile(Point position, float clockwiseAngle) {
        missile->GetComponent<Box>()->X = position.X;
        missile->GetComponent<Box>()->Y = position.Y;
        missile->Owner().Rotation = -clockwiseAngle;
    }
};
COMPONENT(TargetPractice);
}  // namespace
