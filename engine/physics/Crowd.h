#pragma once
#include <box2d/b2_broad_phase.h>
#include <box2d/b2_shape.h>

#include "engine/physics/Physics.h"

// Simulates round bodies that push each other and stop at obstacles. Bodies have no rotation, friction, restitution or
// sleeping, so a step takes a third of the time of a `b2World` with the same result. Include this header only in
// engine/physics.
class Crowd {
    struct Contact;

public:
    // `canCollide` returns whether members on these two layers push each other.
    explicit Crowd(bool (*canCollide)(Layers, Layers)) : canCollide(canCollide) {}

    class Member {
    public:
        Point GetPosition() const { return position; }
        void SetVelocity(Vec newVelocity) { velocity = newVelocity; }
        // Makes the member movable. Do not call this for obstacles.
        void SetMass(float mass) { inverseMass = 1 / mass; }
        bool HasShape() const { return shape != nullptr; }

    private:
        friend class Crowd;

        Point position, previousPosition;  // positions at the end of the current and of the previous step
        Vec velocity;
        float inverseMass = 0;  // 0 = cannot be pushed
        bool isObstacle = false;
        Layers layer;
        std::unique_ptr<b2Shape> shape;  // relative to `position`
        int proxyId = 0;                 // ID in the broad phase
        std::vector<const Member*> neighbors;

        // Used only during a step.
        std::vector<Contact*> touchingContacts;
        bool isGrouped = false;
        int lastBatch = 0;  // the batch of the latest contact of this member
    };
    Member& AddMember(Point position, bool isObstacle);
    void RemoveMember(Member& member);
    bool IsEmpty() const { return members.empty(); }
    // Replaces the shape and resets the mass. A member whose shape is nullptr touches nothing.
    void SetShape(Member& member, std::unique_ptr<b2Shape> shape, Layers layer);
    // Moves the member without collisions on the way.
    void Teleport(Member& member, Point position);

    void Step(float deltaTime);

private:
    friend class b2BroadPhase;
    // Two members whose bounding boxes overlap.
    struct Contact {
        Member *A, *B;         // B is always a circle
        Vec LocalPoint;        // contact point relative to A; zero if A is a circle
        Vec LocalNormal;       // normal of the obstacle's side; zero at a corner and if A is a circle
        unsigned Feature = 0;  // Box2D's ID of the side or corner that is touched
        float Impulse = 0;     // result of the previous step, used as the first estimate
        bool IsTouching = false, HasEnded = false, IsGrouped = false;

        void Update();
        void UpdateObstacleContact();
        Vec GetNormal() const;  // unit vector from A to B
    };
    // A touching contact with the values that the solver needs.
    struct ActiveContact {
        Contact* Source;
        Member *A, *B;
        Vec Normal;
        float InverseMass;    // sum of the inverse masses of A and B
        float EffectiveMass;  // 1 / InverseMass; 0 if neither can move
        float Impulse;
        int Batch;  // contacts in the same batch have no member in common

        void ApplyImpulse(float impulse);
        void StopApproach();
        void MoveMembersApart(Vec normal, float gap);
    };

    void AddPair(void* userDataA, void* userDataB);  // called by b2BroadPhase for overlapping bounding boxes
    void EndContact(Contact& contact);
    void RemoveFromBroadPhase(Member& member);
    void UpdateContacts();
    void MoveMembers(float deltaTime);
    void CollectTouchingContacts();
    void CollectGroup(Member& firstMember);
    void AddToGroup(Contact& contact);
    std::vector<size_t> CountContactsPerBatch() const;
    void SortContactsByBatch();
    void SolveGroupVelocities(float deltaTime);
    void MoveGroup(float deltaTime);
    bool ReduceGroupOverlaps();
    void UpdateBroadPhase(Member& member);

    bool (*const canCollide)(Layers, Layers);
    b2BroadPhase broadPhase;
    std::vector<std::unique_ptr<Member>> members;  // all members in order of creation
    std::vector<Contact> contacts;                 // all contacts in order of creation
    bool hasNewProxies = false;
    float previousStepRate = 0;  // 1 / duration of the previous step
    // One group of members that touch each other directly or through others, and the contacts between them.
    std::vector<Member*> group;
    std::vector<ActiveContact> groupContacts, sortedContacts;
};
