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
    void CleanUp() override { ClearMarks(); }
    // Nobody would see coming what he began out of sight: he hurries back first.
    void Use(int skill) override;
    // He bites nobody who is about to be hit by something greater: it would only keep him safe from that.
    bool CanAttack() const override { return SkilledEnemy::CanAttack() && !IsHitSoon(Target()); }

    // Lets something loose and waits until it is over. It goes on though he falls meanwhile, until he is gone.
    Routine Unleash(Routine what);

    // Shots towards a place: several beside each other, and again and again.
    struct Firing {
        const Template* What = nullptr;
        Object* From = nullptr;
        Point Towards;
        int Beside = 1;
        float Apart = 0;  // degrees; of an even fan one more flies on the right of its middle
        int Times = 1;
        float Every = 0;  // seconds
        float Power = 1;
        float Speed = 10;
        float Size = 1;
        SlowData Slow;
    };
    Routine Fire(Firing how);

    // Beams or lights that turn around it, clockwise. They begin a little past the target and come to him last.
    struct Turning {
        const Template* What = nullptr;
        Object* From = nullptr;  // not a part that is mirrored
        int Number = 1;
        float Past = 0;   // degrees
        float Speed = 1;  // 200 degrees a second
        float Power = 1;
        float Size = 1;
        float Lasts = 1;                   // seconds
        float Back = 0;                    // seconds after which they go the other way; 0: never
        float Follows = 1000;              // it comes that near meanwhile
        std::function<void(Point)> Ended;  // hears where each of them is when the time is over
    };
    Routine Turn(Turning how);

    // A field around it that strikes again and again while it follows the target, up to that distance.
    struct Field {
        Overlap* Where = nullptr;
        float Every = 1;  // seconds
        float Power = 1;
        float Size = 1;
        float Lasts = 1;  // seconds
        float Follows = 0;
    };
    Routine Surround(Field how);

    // Lays something that goes off after a while: a charge, or the mark of what will come down there.
    struct Laying {
        const Template* What = nullptr;
        Point Where;
        float Power = 1;
        float Fuse = 1;        // seconds
        float Size = 1;        // of it and of the blast
        float Touch = 0;       // power of what it does before, to those who come too near
        float BoltSpeed = 40;  // of what comes down
    };
    TNT& Lay(Laying how);
    // A mark or a shot that is nothing without him: it goes when he dies, and what it announced never comes.
    void KeepMark(Object& mark);
    // Takes all such marks away.
    void ClearMarks() { marks.clear(); }

    // Sets fire to the ground wherever it goes, each time it has come that far.
    struct Trail {
        const Template* Flame = nullptr;
        Object* From = nullptr;
        float Every = 1;
        float Power = 1;
        float Size = 1;
        float Lasts = 4;  // seconds, of one flame
    };
    Routine LeaveFire(Trail how);

    // Whether the player sees that place well: at the edge of the screen it would be gone at once.
    bool IsInSight(Point where) const;
    // Is neither seen nor touched until the hold is given back.
    Hold Vanish();
    // Comes after the target for so long, up to that distance, and does nothing else about it.
    Routine Follow(float seconds, float distance);
    // Has stars over its head, and is an easy target.
    Routine Daze(float seconds, std::string move = "Stun");

private:
    // A charge of his that is yet to go off.
    struct Fuse {
        Ref<TNT> Charge;
        float Radius;  // of the blast
        double Ends;
    };
    bool IsHitSoon(Point who) const;

    std::vector<Hold> marks;
    std::vector<Fuse> fuses;
};
