#pragma once
#include "battle/enemies/SkilledEnemy.h"
#include "battle/enemies/TNT.h"

class Knife;
using RotatingBeams = Knife;  // beams are the lights of a `Knife` ring

// Base class for bosses. Provides the attacks that the individual bosses combine.
// A boss uses a skill when the skill is ready and the boss is in view. After a bite, the boss waits until the hero can
// be hurt again.
class Boss : public SkilledEnemy {
public:
    float scale = 1;  // scale of the boss's markers, blasts, strips and shots
    FIELDS(scale)

protected:
    void RemoveOwnedObjects() override { ClearMarkers(); }
    // Starts a skill if the boss is in view. Otherwise the boss first runs back to the player.
    void UseSkill(Skill& skill) override;
    // Prevents bites while a blast is about to hit the target. A bite makes the target immune for a moment, so it would
    // protect the target from the blast.
    bool CanAttack() const override { return SkilledEnemy::CanAttack() && !WouldBiteProtectFromBlast(); }

    // Runs an attack and waits for its end. If the boss dies, the attack continues until the boss is released.
    Routine RunEvenAfterDeath(Routine routine);

    // Parameters of FireVolleys(), which shoots several volleys of bullets towards `Target`.
    struct FireParams {
        const Template* Bullet = nullptr;
        Object* Origin = nullptr;
        Point Target;
        int ShotsPerVolley = 1;
        float AngleStep = 0;  // degrees between two shots; an even number of shots has one more on the right
        int Volleys = 1;
        float Interval = 0;  // seconds between two volleys
        float DamageFactor = 1;
        float Speed = 10;
        float Size = 1;
        SlowData Slow;
    };
    Routine FireVolleys(FireParams params);

    // Parameters of RotateBeams(), which rotates beams clockwise around the boss. The first beam starts at an angle of
    // `ClockwiseOffset` degrees to the target. So it has already passed the target, and hits it only after almost a
    // full turn.
    struct BeamParams {
        const Template* Beam = nullptr;
        Object* Origin = nullptr;  // center of the beams; must not be mirrored with the boss
        int Count = 1;
        float ClockwiseOffset = 0;  // degrees
        float Speed = 1;            // multiples of 200 degrees per second
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 1;                      // seconds
        float ReverseDelay = 0;                  // seconds until the direction changes; 0 = never
        float StopDistance = 1000;               // the boss stops walking at this distance to the target
        std::function<void(Point)> OnBeamEnded;  // called for each beam with its final position
    };
    Routine RotateBeams(BeamParams params);

    // Parameters of FollowTargetWithAura(). The boss walks towards its target and repeatedly damages all targets close
    // to it.
    struct AuraParams {
        Overlap* Area = nullptr;
        float Interval = 1;  // seconds between two strikes
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 1;      // seconds
        float StopDistance = 0;  // the boss stops walking at this distance to the target
    };
    Routine FollowTargetWithAura(AuraParams params);

    // Parameters of PlaceBomb(), which places a bomb on the ground. Attacks from above also use it: the bomb then looks
    // like a marker and explodes when the falling object, such as a cannonball, arrives.
    struct BombParams {
        const Template* Bomb = nullptr;
        Point Position;
        float DamageFactor = 1;
        float FuseTime = 1;           // seconds
        float Size = 1;               // scales bomb and blast
        float TouchDamageFactor = 0;  // multiplies the damage for targets that touch the bomb before it explodes
        float FallSpeed = 40;         // speed of the falling object, if the bomb has one
    };
    TNT& PlaceBomb(BombParams params);
    // Releases a marker or shot when the boss dies, which cancels the attack.
    void ReleaseOnDeath(Object& marker);
    // Releases all objects that were passed to ReleaseOnDeath().
    void ClearMarkers() { markers.clear(); }

    // Parameters of LeaveFireTrail(), which leaves a flame behind the boss each time it has moved by `Spacing`.
    struct FireTrailParams {
        const Template* Flame = nullptr;
        Object* Origin = nullptr;
        float Spacing = 1;
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 4;  // seconds that each flame burns
    };
    Routine LeaveFireTrail(FireTrailParams params);

    // Whether `position` is well inside the visible area, not just at its edge.
    bool IsInView(Point position) const;
    // Hides the boss and disables its colliders until the hold is released.
    Hold HideBoss();
    // Walks towards the target for `duration` seconds, but not closer than `minDistance`.
    Routine FollowTarget(float duration, float minDistance);
    // Stands still with stars above its head for `duration` seconds.
    Routine PlayDazedAnimation(float duration, std::string animation = "Stun");

private:
    // A placed bomb that has not exploded yet.
    struct PendingBlast {
        Ref<TNT> Bomb;
        float Radius;  // radius of the blast plus the radius of a hero
        double ExplosionTime;
    };
    bool WouldBiteProtectFromBlast() const;
    void RememberPendingBlast(TNT& bomb, float blastSize, float fuseTime);
    void FireVolley(const FireParams& params, float centerAngle);
    RotatingBeams& SpawnBeams(const BeamParams& params);
    void LeaveFlame(const FireTrailParams& params);

    std::vector<Hold> markers;
    std::vector<PendingBlast> pendingBlasts;
};
