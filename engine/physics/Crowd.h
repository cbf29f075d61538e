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

    class CrowdMember {
    public:
        Point GetPosition() const { return position; }
        void SetVelocity(Vec newVelocity) { velocity = newVelocity; }
        // Makes the member movable. Do not call this for obstacles.
        void SetMass(float mass) { inverseMass = 1 / mass; }
        bool HasCollisionShape() const { return shape != nullptr; }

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
        std::vector<const CrowdMember*> contactPartners;

        // Used only during a step.
        std::vector<Contact*> touchingContacts;
        bool isGrouped = false;
        int lastBatch = 0;  // the batch of the latest contact of this member; 0 = none
    };
    CrowdMember& AddMember(Point position, bool isObstacle);
    void RemoveMember(CrowdMember& member);
    bool IsEmpty() const { return members.empty(); }
    // Replaces the shape and resets the mass. A member whose shape is nullptr touches nothing.
    void SetShape(CrowdMember& member, std::unique_ptr<b2Shape> shape, Layers layer);
    // Moves the member to `position`. Ignores collisions on the way.
    void Teleport(CrowdMember& member, Point position);

    void Step(float deltaTime);

private:
    friend class b2BroadPhase;
    // Two members whose bounding boxes overlap.
    struct Contact {
        CrowdMember* A;             // a circle, or an obstacle of any shape
        CrowdMember* B;             // a circle
        Vec LocalPoint;             // contact point relative to A; zero if A is a circle
        Vec SideNormal;             // normal of the touched side of A; zero at a corner and for circles
        unsigned TouchedPart = 0;   // Box2D's ID of the side or corner that is touched
        float PreviousImpulse = 0;  // result of the previous step; the solver starts with it
        bool IsTouching = false, HasEnded = false, IsGrouped = false;

        void Update();
        void UpdateObstacleContact();
        bool IsOnObstacleSide() const { return SideNormal != Vec{}; }
        Vec GetNormal() const;  // unit vector from A to B
        bool Involves(const CrowdMember& member) const { return A == &member || B == &member; }
        CrowdMember& GetOtherMember(const CrowdMember& member) const { return A == &member ? *B : *A; }
    };
    // A touching contact with the values that the solver needs.
    struct ActiveContact {
        Contact* Source;
        CrowdMember *A, *B;
        Vec Normal;           // unit vector from A to B
        float InverseMass;    // sum of the inverse masses of A and B
        float EffectiveMass;  // 1 / InverseMass; 0 if neither member can move
        float Impulse;
        int Batch;

        void ApplyImpulse(float impulse);
        void CancelClosingVelocity();
        float MeasureAndReduceOverlap();
        void MoveMembersApart(Vec direction, float overlap);
    };
    // Members that touch each other, directly or through others, and the contacts between them. The contacts are
    // divided into batches. Contacts in the same batch have no member in common, so they do not affect each other.
    class ContactGroup {
    public:
        void CollectConnectedMembers(CrowdMember& firstMember);
        void SortContactsIntoBatches();
        void SolveVelocities(float currentToPreviousStepRatio);
        void MoveMembers(float deltaTime);
        void PushOverlappingMembersApart();

    private:
        void AddContact(Contact& contact);
        static int ReserveContactBatchIndex(CrowdMember& a, CrowdMember& b);
        void CountContactsPerBatch();

        std::vector<CrowdMember*> members;
        std::vector<ActiveContact> contacts;
        // Temporary lists of SortContactsIntoBatches(). They are kept between the steps, so that each step can reuse
        // their memory.
        std::vector<ActiveContact> sortedContacts;
        std::vector<size_t> batchSizes, nextIndexes;
    };

    void AddPair(void* memberA, void* memberB);  // called by b2BroadPhase for overlapping bounding boxes
    void AddContact(CrowdMember& memberOfAnyShape, CrowdMember& circle);
    void EndContact(Contact& contact);
    void RemoveFromBroadPhase(CrowdMember& member);
    void UpdateContacts();
    void MoveMembers(float deltaTime);
    void MoveConnectedMembers(CrowdMember& firstMember, float deltaTime);
    void ResetGrouping();
    void CollectTouchingContacts();
    void UpdateBroadPhase(CrowdMember& member);

    bool (*const canCollide)(Layers, Layers);
    b2BroadPhase broadPhase;
    std::vector<std::unique_ptr<CrowdMember>> members;  // all members in order of creation
    std::vector<Contact> contacts;                      // all contacts in order of creation
    bool hasNewProxies = false;
    float previousStepRate = 0;  // 1 / duration of the previous step
    ContactGroup group;          // the group that is being moved
};
