#pragma once
#include "battle/enemies/SkilledEnemy.h"
#include "battle/enemies/TNT.h"

class RotatingRing;

// Base class for bosses. Provides the attacks that the individual bosses combine.
// A boss uses a skill when the skill is ready and the boss is in view. After a bite, the boss waits until the hero can
// be hurt again.
class Boss : public SkilledEnemy {
public:
    float scale = 1;  // scale of the boss's markers, blasts, strips and shots
    FIELDS(scale)

protected:
    void CancelAttacks() override { ClearMarkers(); }
    // Starts a skill if the boss is in view. Otherwise the boss first runs back to the player.
    void UseSkill(Skill& skill) override;
    // Prevents bites while a blast is about to hit the target. A bite makes the target immune for a moment, so it would
    // protect the target from the blast.
    bool CanAttack() const override { return SkilledEnemy::CanAttack() && !ShouldWaitForPendingBlast(); }

    // Runs an attack and waits for its end. If the boss dies, the attack continues during the death animation.
    Routine RunEvenAfterDeath(Routine routine);
    // Runs a routine until the hold is released.
    ScopedHold RunWhileHeld(Routine routine);

    // Parameters of FireVolleys(), which shoots several volleys of bullets towards `Target`.
    struct FireParams {
        const Template* Bullet = nullptr;
        Object* Origin = nullptr;
        Point Target;
        int ShotsPerVolley = 1;
        float AngleStep = 0;  // degrees between two shots; one shot always flies exactly towards the target
        int Volleys = 1;
        float Interval = 0;  // seconds between two volleys
        float DamageFactor = 1;
        float Speed = 10;
        float Size = 1;
        SlowData Slow;
    };
    Routine FireVolleys(FireParams params);

    // Parameters of RunRotatingAttack(). Several parts, such as beams or wisps, rotate clockwise around the boss.
    struct RotatingAttackParams {
        const Template* Attack = nullptr;
        Object* Center = nullptr;  // center of the rotation; must not be mirrored with the boss
        int PartCount = 1;
        // Angle in degrees between the target and the first part, such as a beam, when the attack starts. This part
        // rotates away from the target, so it reaches the target only after almost a full turn.
        float DegreesPastTarget = 0;
        float Speed = 1;  // multiples of 200 degrees per second
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 1;                      // seconds
        float ReverseInterval = 0;               // seconds between two changes of the direction; 0 = never
        float StopDistance = 1000;               // the boss walks up to this distance; by default, it stands still
        std::function<void(Point)> OnPartEnded;  // called for each part with its final position
    };
    Routine RunRotatingAttack(RotatingAttackParams params);

    // Parameters of FollowTargetWithDamageArea(). The boss walks towards its target and repeatedly damages all targets
    // close to it.
    struct DamageAreaParams {
        Overlap* Area = nullptr;
        float Interval = 1;  // seconds between two strikes
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 1;      // seconds
        float StopDistance = 0;  // the boss stops walking at this distance to the target
    };
    Routine FollowTargetWithDamageArea(DamageAreaParams params);

    // Parameters of PlaceExplosive(), which places a bomb on the ground that explodes after `FuseTime`. For attacks
    // from above, the bomb looks like a marker. After `FuseTime`, a cannonball or another object falls onto the marker
    // and triggers the explosion.
    struct ExplosiveParams {
        const Template* Prefab = nullptr;
        Point Position;
        float DamageFactor = 1;
        float FuseTime = 1;           // seconds
        float Size = 1;               // scales the object and its blast
        float TouchDamageFactor = 0;  // multiplies the damage for targets that touch the object before it explodes
        float FallSpeed = 40;         // speed of the cannonball, if the prefab contains one
        SlowData Slow;                // applied by the blast
    };
    TNT& PlaceExplosive(ExplosiveParams params);
    // Removes a marker or shot from the battle when the boss dies, so that the attack ends.
    void RemoveWhenBossDies(Object& markerOrShot);
    // Removes a bomb when the boss dies, unless its hammer or cannonball is already falling.
    void RemoveWhenBossDiesUnlessFalling(TNT& bomb);
    // Removes everything that the boss's death would remove.
    void ClearMarkers() { markers.clear(); }

    // Parameters of LeaveFireTrail(), which leaves a flame behind the boss each time the boss has moved by `Spacing`.
    struct FireTrailParams {
        const Template* Flame = nullptr;
        Object* Origin = nullptr;
        float Spacing = 1;
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 4;  // seconds that each flame burns
    };
    Routine LeaveFireTrail(FireTrailParams params);
    Point lastFlamePosition;  // the next flame appears when the boss is at least `Spacing` away from here

    // Whether `position` is well inside the visible area, not just at its edge.
    bool IsInView(Point position) const;
    // Hides the boss and disables its colliders until the hold is released.
    ScopedHold HideBoss();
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
    bool ShouldWaitForPendingBlast() const;
    void RememberPendingBlast(TNT& bomb, float blastSize, float fuseTime);
    void FireVolley(const FireParams& params, float targetAngle);
    RotatingRing& SpawnRotatingAttack(const RotatingAttackParams& params);
    void LeaveFlame(const FireTrailParams& params);

    std::vector<ScopedHold> markers;
    std::vector<PendingBlast> pendingBlasts;
};
