#pragma once
#include "battle/enemies/SkilledEnemy.h"
#include "battle/enemies/TNT.h"

// What several bosses do. Each of them is one short file of skills made of this; his numbers stand in the tuning.
// He begins a skill once it is ready, he is in sight, and his last bite no longer keeps the hero from harm. He bites
// when no skill is due, unless something greater is about to hit the hero.
class Boss : public SkilledEnemy {
public:
    float scale = 1;  // of his marks, blasts, strips and shots
    FIELDS(scale)

protected:
    void CleanUp() override { ClearMarkers(); }
    // Nobody would see coming what he began out of sight: he hurries back first.
    void UseSkill(int skillIndex) override;
    // He bites nobody who is about to be hit by something greater: it would only keep him safe from that.
    bool CanAttack() const override { return SkilledEnemy::CanAttack() && !IsBlastPendingAt(GetTargetPosition()); }

    // Lets something loose and waits until it is over. It goes on though he falls meanwhile, until he is gone.
    Routine RunBeyondDeath(Routine routine);

    // Shots towards a place: several beside each other, and again and again.
    struct FireParams {
        const Template* Bullet = nullptr;
        Object* Origin = nullptr;
        Point Target;
        int ShotsPerVolley = 1;
        float AngleStep = 0;  // degrees; of an even fan one more flies on the right of its middle
        int Volleys = 1;
        float Interval = 0;  // seconds
        float DamageFactor = 1;
        float Speed = 10;
        float Size = 1;
        SlowData Slow;
    };
    Routine Fire(FireParams params);

    // Beams or lights that turn around it, clockwise. They begin a little past the target and come to him last.
    struct BeamParams {
        const Template* Beam = nullptr;
        Object* Origin = nullptr;  // not a part that is mirrored
        int Count = 1;
        float AngleOffset = 0;  // degrees
        float Speed = 1;        // 200 degrees a second
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 1;                  // seconds
        float ReverseDelay = 0;              // seconds after which they go the other way; 0: never
        float FollowDistance = 1000;         // it comes that near meanwhile
        std::function<void(Point)> OnEnded;  // hears where each of them is when the time is over
    };
    Routine RotateBeams(BeamParams params);

    // A field around it that strikes again and again while it follows the target, up to that distance.
    struct AuraParams {
        Overlap* Area = nullptr;
        float Interval = 1;  // seconds
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 1;  // seconds
        float FollowDistance = 0;
    };
    Routine RunAura(AuraParams params);

    // Lays something that goes off after a while: a charge, or the mark of what will come down there.
    struct BombParams {
        const Template* Bomb = nullptr;
        Point Position;
        float DamageFactor = 1;
        float FuseTime = 1;           // seconds
        float Size = 1;               // of it and of the blast
        float TouchDamageFactor = 0;  // power of what it does before, to those who come too near
        float BoltSpeed = 40;         // of what comes down
    };
    TNT& PlaceBomb(BombParams params);
    // A mark or a shot that is nothing without him: it goes when he dies, and what it announced never comes.
    void RemoveOnDeath(Object& marker);
    // Takes all such marks away.
    void ClearMarkers() { markers.clear(); }

    // Sets fire to the ground wherever it goes, each time it has come that far.
    struct FireTrailParams {
        const Template* Flame = nullptr;
        Object* Origin = nullptr;
        float Spacing = 1;
        float DamageFactor = 1;
        float Size = 1;
        float Duration = 4;  // seconds, of one flame
    };
    Routine LeaveFireTrail(FireTrailParams params);

    // Whether the player sees that place well: at the edge of the screen it would be gone at once.
    bool IsInView(Point position) const;
    // Is neither seen nor touched until the hold is given back.
    Hold HideWhileHeld();
    // Comes after the target for so long, up to that distance, and does nothing else about it.
    Routine FollowTarget(float duration, float minDistance);
    // Has stars over its head, and is an easy target.
    Routine StandDazed(float duration, std::string animation = "Stun");

private:
    // A charge of his that is yet to go off.
    struct PendingBlast {
        Ref<TNT> Charge;
        float Radius;  // of the blast
        double ExplosionTime;
    };
    bool IsBlastPendingAt(Point position) const;

    std::vector<Hold> markers;
    std::vector<PendingBlast> pendingBlasts;
};
