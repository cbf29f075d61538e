#pragma once
#include <box2d/b2_broad_phase.h>
#include <box2d/b2_shape.h>

#include "engine/physics/Physics.h"

// Round bodies that push each other and stop at obstacles. Nobody here turns, slides, bounces or sleeps, so it takes a
// third of the time of Box2D's own world, and moves everybody to the same place as that. What finds out who is near
// whom, and what an obstacle is shaped like, is Box2D's. Only the physics include this.
class Crowd {
    struct Contact;

public:
    // `pushes` tells by their layers whether two meet at all.
    explicit Crowd(bool (*pushes)(Layers, Layers)) : pushes(pushes) {}

    class Member {
    public:
        Point GetPosition() const { return at; }
        void SetVelocity(Vec velocity) { speed = velocity; }
        // Obstacles have none.
        void SetMass(float mass) { yields = 1 / mass; }
        bool HasShape() const { return shape != nullptr; }

    private:
        friend class Crowd;

        Point at, before;  // now, and before the last step
        Vec speed;
        float yields = 0;  // to a push: one through its mass
        bool isObstacle = false;
        Layers layer;
        std::unique_ptr<b2Shape> shape;  // around its place
        int leaf = 0;                    // of the tree
        std::vector<const Member*> near;
        // Within a step: with whom it is in touch, whether its group has been found, and how often it has had its turn.
        std::vector<Contact*> touching;
        bool found = false;
        int turns = 0;
    };
    Member& Add(Point position, bool isObstacle);
    void Remove(Member& member);
    bool IsEmpty() const { return members.empty(); }
    // Nothing for who shall not be there. Its mass is forgotten.
    void SetShape(Member& member, std::unique_ptr<b2Shape> shape, Layers layer);
    // Puts it somewhere else, past whatever lies between.
    void Teleport(Member& member, Point position);

    void Step(float seconds);

private:
    friend class b2BroadPhase;
    struct Contact {
        Member *A, *B;         // B is round
        Vec Spot;              // of A, where it is touched, from its place; for a round one that is its middle
        Vec Side;              // the way out of an obstacle's side; nothing at a corner and for who is round
        unsigned Feature = 0;  // which side or corner
        float Push = 0;        // with which they were kept apart in the last step
        bool Touches = false, Ended = false, Taken = false;

        void Update();
        Vec GetNormal() const;  // from A to B
    };
    // Two who touch, while their group is moved. All of one turn have nobody in common.
    struct ActiveContact {
        Contact* Of;
        Member *A, *B;
        Vec Way;
        float Yields;  // both together
        float Weight;  // one through that
        float Push;
        int Turn;
    };

    void AddPair(void* a, void* b);  // for the tree: they have come near each other
    void EndContact(Contact& contact);
    void RemoveFromTree(Member& member);
    void UpdateContacts();
    void MoveMembers(float seconds);
    void CollectGroup(Member& start);
    void SortContactsByTurn();
    void MoveGroup(float seconds);
    bool SeparateOverlaps();
    void UpdateTree(Member& member);

    bool (*const pushes)(Layers, Layers);
    b2BroadPhase tree;
    std::vector<std::unique_ptr<Member>> members;  // these two in order of their coming
    std::vector<Contact> contacts;
    bool isAnyNew = false;
    float pace = 0;  // of the last step, in steps a second
    // All who hang together by touching, and all their touches.
    std::vector<Member*> group;
    std::vector<ActiveContact> touches, sorted;
};
