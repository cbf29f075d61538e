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
        bool IsCircle() const { return shape->GetType() == b2Shape::e_circle; }

        Point position, previousPosition;  // positions at the end of the current and of the previous step
        Vec velocity;
        float inverseMass = 0;  // 0 = cannot be pushed
        bool isObstacle = false;
        Layers layer;
        std::unique_ptr<b2Shape> shape;  // relative to `position`
        int proxyId = 0;                 // ID in the broad phase
        std::vector<const Member*> contactPartners;

        // Used only during a step.
        std::vector<Contact*> touchingContacts;
        bool isGrouped = false;
        int lastBatch = 0;  // the batch of the latest contact of this member; 0 = none
    };
    Member& AddMember(Point position, bool isObstacle);
    void RemoveMember(Member& member);
    bool IsEmpty() const { return members.empty(); }
    // Replaces the shape and resets the mass. A member whose shape is nullptr touches nothing.
    void SetShape(Member& member, std::unique_ptr<b2Shape> shape, Layers layer);
    // Moves the member to `position`. Ignores collisions on the way.
    void Teleport(Member& member, Point position);

    void Step(float deltaTime);

private:
    friend class b2BroadPhase;
    // Two members whose bounding boxes overlap.
    struct Contact {
        Member* A;                  // a circle, or an obstacle of any shape
        Member* B;                  // a circle
        Vec LocalPoint;             // contact point relative to A; zero if A is a circle
        Vec SideNormal;             // normal of the touched side of A; zero at a corner and for circles
        unsigned TouchedPart = 0;   // Box2D's ID of the side or corner that is touched
        float PreviousImpulse = 0;  // result of the previous step; the solver starts with it
        bool IsTouching = false, HasEnded = false, IsGrouped = false;

        void Update();
        void UpdateObstacleContact();
        bool IsAtSide() const { return SideNormal != Vec{}; }
        Vec GetNormal() const;  // unit vector from A to B
        bool Contains(const Member& member) const { return A == &member || B == &member; }
        Member& GetPartnerOf(const Member& member) const { return A == &member ? *B : *A; }
    };
    // A touching contact with the values that the solver needs.
    struct ActiveContact {
        Contact* Source;
        Member *A, *B;
        Vec Normal;           // unit vector from A to B
        float InverseMass;    // sum of the inverse masses of A and B
        float EffectiveMass;  // 1 / InverseMass; 0 if neither can move
        float Impulse;
        int Batch;

        void ApplyImpulse(float impulse);
        void StopApproach();
        float ReduceOverlap();
        void MoveMembersApart(Vec direction, float overlap);
    };
    // Members that touch each other, directly or through others, and the contacts between them. The contacts are
    // divided into batches. Contacts in the same batch have no member in common, so they do not affect each other.
    class Group {
    public:
        void Collect(Member& firstMember);
        void SortContactsByBatch();
        void SolveVelocities(float durationRatio);
        void MoveMembers(float deltaTime);
        void ReduceOverlaps();

    private:
        void AddContact(Contact& contact);
        static int ReserveBatchWithoutSharedMembers(Member& a, Member& b);
        void CountContactsPerBatch();

        std::vector<Member*> members;
        std::vector<ActiveContact> contacts;
        // Used only by SortContactsByBatch(). They are members to reuse their memory.
        std::vector<ActiveContact> sortedContacts;
        std::vector<size_t> batchSizes, nextIndexes;
    };

    void AddPair(void* userDataA, void* userDataB);  // called by b2BroadPhase for overlapping bounding boxes
    void AddContact(Member& circleOrObstacle, Member& circle);
    void EndContact(Contact& contact);
    void RemoveFromBroadPhase(Member& member);
    void UpdateContacts();
    void MoveMembers(float deltaTime);
    void MoveGroupOf(Member& member, float deltaTime);
    void ResetGrouping();
    void CollectTouchingContacts();
    void UpdateBroadPhase(Member& member);

    bool (*const canCollide)(Layers, Layers);
    b2BroadPhase broadPhase;
    std::vector<std::unique_ptr<Member>> members;  // all members in order of creation
    std::vector<Contact> contacts;                 // all contacts in order of creation
    bool hasNewProxies = false;
    float previousStepRate = 0;  // 1 / duration of the previous step
    Group group;                 // the group that is being moved
};
