#include "engine/physics/Crowd.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_collision.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

#include <numeric>

namespace {
// More iterations separate a dense crowd better, but take longer.
constexpr int velocityIterations = 3, positionIterations = 4;
constexpr float allowedOverlap = .005f;  // keeps touching members in contact
constexpr float maxStepLength = 2;       // world units that a member can move in one step

b2Transform MakeTransform(Point position) { return {{position.X, position.Y}, b2Rot(0)}; }
b2AABB GetBounds(const b2Shape& shape, Point position) {
    b2AABB box;
    shape.ComputeAABB(&box, MakeTransform(position), 0);
    return box;
}

Vec Normalize(Vec vec) {
    float length = vec.Length();
    return length < b2_epsilon ? vec : vec * (1 / length);
}

// Computes the contact between a line or a polygon and a circle.
b2Manifold ComputeManifold(const b2Shape& obstacle, Point obstaclePosition, const b2CircleShape& circle,
                           Point circlePosition) {
    b2Manifold manifold;
    b2Transform obstacleTransform = MakeTransform(obstaclePosition), circleTransform = MakeTransform(circlePosition);
    if (obstacle.GetType() == b2Shape::e_polygon) {
        auto& polygon = static_cast<const b2PolygonShape&>(obstacle);
        b2CollidePolygonAndCircle(&manifold, &polygon, obstacleTransform, &circle, circleTransform);
    } else {
        auto& line = static_cast<const b2EdgeShape&>(obstacle);
        b2CollideEdgeAndCircle(&manifold, &line, obstacleTransform, &circle, circleTransform);
    }
    return manifold;
}
}  // namespace

Crowd::Member& Crowd::AddMember(Point position, bool isObstacle) {
    members.push_back(std::make_unique<Member>());
    Member& member = *members.back();
    member.position = position;
    member.isObstacle = isObstacle;
    return member;
}

void Crowd::RemoveMember(Member& member) {
    RemoveFromBroadPhase(member);
    std::erase_if(members, [&](auto& other) { return other.get() == &member; });
}

void Crowd::SetShape(Member& member, std::unique_ptr<b2Shape> shape, Layers layer) {
    RemoveFromBroadPhase(member);
    member.inverseMass = 0;
    member.layer = layer;
    member.shape = std::move(shape);
    if (!member.shape) return;
    member.proxyId = broadPhase.CreateProxy(GetBounds(*member.shape, member.position), &member);
    hasNewProxies = true;
}

void Crowd::RemoveFromBroadPhase(Member& member) {
    if (!member.shape) return;
    for (Contact& contact : contacts)
        if (contact.A == &member || contact.B == &member) EndContact(contact);
    std::erase_if(contacts, [](const Contact& contact) { return contact.HasEnded; });
    broadPhase.DestroyProxy(member.proxyId);
    member.shape = nullptr;
}

void Crowd::Teleport(Member& member, Point position) {
    member.position = position;
    member.previousPosition = position;
    UpdateBroadPhase(member);
    hasNewProxies = true;
}

// Updates the bounding box of a member that has moved.
void Crowd::UpdateBroadPhase(Member& member) {
    if (!member.shape) return;
    b2AABB previousBounds = GetBounds(*member.shape, member.previousPosition);
    b2AABB currentBounds = GetBounds(*member.shape, member.position);
    b2AABB sweptBounds;
    sweptBounds.Combine(previousBounds, currentBounds);
    broadPhase.MoveProxy(member.proxyId, sweptBounds, currentBounds.GetCenter() - previousBounds.GetCenter());
}

void Crowd::AddPair(void* userDataA, void* userDataB) {
    auto* a = static_cast<Member*>(userDataA);
    auto* b = static_cast<Member*>(userDataB);
    bool hasContact = std::ranges::find(b->neighbors, a) != b->neighbors.end();
    bool areObstacles = a->isObstacle && b->isObstacle;
    if (hasContact || areObstacles || !canCollide(a->layer, b->layer)) return;
    bool isCircleFirst = b->shape->GetType() != b2Shape::e_circle;
    if (isCircleFirst) std::swap(a, b);
    contacts.push_back({a, b});
    a->neighbors.push_back(b);
    b->neighbors.push_back(a);
}

void Crowd::EndContact(Contact& contact) {
    contact.HasEnded = true;
    std::erase(contact.A->neighbors, contact.B);
    std::erase(contact.B->neighbors, contact.A);
}

// Checks whether the members touch, and computes the contact point.
void Crowd::Contact::Update() {
    bool isBetweenCircles = A->shape->GetType() == b2Shape::e_circle;
    if (isBetweenCircles) {
        float radiusSum = A->shape->m_radius + B->shape->m_radius;
        IsTouching = SquaredDistance(A->position, B->position) <= radiusSum * radiusSum;
    } else {
        UpdateObstacleContact();
    }
    if (!IsTouching) Impulse = 0;
}

void Crowd::Contact::UpdateObstacleContact() {
    auto& circle = static_cast<const b2CircleShape&>(*B->shape);
    const b2Manifold manifold = ComputeManifold(*A->shape, A->position, circle, B->position);
    IsTouching = manifold.pointCount > 0;
    if (!IsTouching) return;
    LocalPoint = {manifold.localPoint.x, manifold.localPoint.y};
    LocalNormal = {manifold.localNormal.x, manifold.localNormal.y};
    unsigned currentFeature = manifold.points[0].id.key;
    if (currentFeature != Feature) Impulse = 0;
    Feature = currentFeature;
}

Vec Crowd::Contact::GetNormal() const {
    if (LocalNormal != Vec{}) return LocalNormal;
    Vec offset = B->position - (A->position + LocalPoint);
    return offset.SquaredLength() > b2_epsilon * b2_epsilon ? Normalize(offset) : Vec{1, 0};
}

void Crowd::Step(float deltaTime) {
    if (hasNewProxies) broadPhase.UpdatePairs(this);
    hasNewProxies = false;
    UpdateContacts();
    MoveMembers(deltaTime);
    broadPhase.UpdatePairs(this);
    previousStepRate = 1 / deltaTime;
}

// Updates all contacts, newest first. The result of the solver depends on this order.
void Crowd::UpdateContacts() {
    for (Contact& contact : contacts | std::views::reverse) {
        bool areBoundsOverlapping = broadPhase.TestOverlap(contact.A->proxyId, contact.B->proxyId);
        if (areBoundsOverlapping) contact.Update();
        else EndContact(contact);
    }
    std::erase_if(contacts, [](const Contact& contact) { return contact.HasEnded; });
}

// Moves one group of touching members after another, newest member first.
void Crowd::MoveMembers(float deltaTime) {
    CollectTouchingContacts();
    for (auto& member : members | std::views::reverse) {
        if (member->isGrouped) continue;
        CollectGroup(*member);
        SortContactsByBatch();
        SolveGroupVelocities(deltaTime);
        MoveGroup(deltaTime);
        bool isSeparated = false;
        for (int i = 0; i < positionIterations && !isSeparated; i++) isSeparated = ReduceGroupOverlaps();
    }
    for (auto& member : members | std::views::reverse) UpdateBroadPhase(*member);
}

// Collects the touching contacts of each member, newest first.
void Crowd::CollectTouchingContacts() {
    for (auto& member : members) {
        member->isGrouped = false;
        member->touchingContacts.clear();
        member->lastBatch = 0;
    }
    for (Contact& contact : contacts | std::views::reverse) {
        contact.IsGrouped = false;
        if (!contact.IsTouching) continue;
        contact.A->touchingContacts.push_back(&contact);
        contact.B->touchingContacts.push_back(&contact);
    }
}

// Collects all members that touch `firstMember`, directly or through others, and their contacts.
void Crowd::CollectGroup(Member& firstMember) {
    group.clear();
    groupContacts.clear();
    firstMember.isGrouped = true;
    std::vector<Member*> pending{&firstMember};
    while (!pending.empty()) {
        Member& member = *pending.back();
        pending.pop_back();
        member.previousPosition = member.position;
        group.push_back(&member);
        for (Contact* contact : member.touchingContacts) {
            if (contact->IsGrouped) continue;
            AddToGroup(*contact);
            Member& other = contact->A == &member ? *contact->B : *contact->A;
            if (!other.isGrouped) pending.push_back(&other);
            other.isGrouped = true;
        }
    }
}

void Crowd::AddToGroup(Contact& contact) {
    Member &a = *contact.A, &b = *contact.B;
    int batch = std::max(a.lastBatch, b.lastBatch) + 1;
    a.lastBatch = batch;
    b.lastBatch = batch;
    contact.IsGrouped = true;
    float inverseMass = a.inverseMass + b.inverseMass;
    groupContacts.push_back({.Source = &contact,
                             .A = &a,
                             .B = &b,
                             .Normal = contact.GetNormal(),
                             .InverseMass = inverseMass,
                             .EffectiveMass = inverseMass > 0 ? 1 / inverseMass : 0,
                             .Impulse = contact.Impulse,
                             .Batch = batch});
}

std::vector<size_t> Crowd::CountContactsPerBatch() const {
    std::vector<size_t> contactCounts;
    for (const ActiveContact& contact : groupContacts) {
        auto batch = size_t(contact.Batch);
        if (batch >= contactCounts.size()) contactCounts.resize(batch + 1);
        contactCounts[batch]++;
    }
    return contactCounts;
}

// Sorts the contacts by batch, so that the processor can overlap the work on neighboring contacts. The contacts of each
// member keep their order, so the result is the same as without sorting.
void Crowd::SortContactsByBatch() {
    // The contacts of each batch start after those of all previous batches.
    std::vector<size_t> nextIndexes = CountContactsPerBatch();
    std::exclusive_scan(nextIndexes.begin(), nextIndexes.end(), nextIndexes.begin(), size_t(0));
    sortedContacts.resize(groupContacts.size());
    for (const ActiveContact& contact : groupContacts) {
        size_t& nextIndex = nextIndexes[size_t(contact.Batch)];
        sortedContacts[nextIndex] = contact;
        nextIndex++;
    }
    std::swap(groupContacts, sortedContacts);
}

// Pushes the members apart, or together if the impulse is negative.
void Crowd::ActiveContact::ApplyImpulse(float impulse) {
    A->velocity -= Normal * impulse * A->inverseMass;
    B->velocity += Normal * impulse * B->inverseMass;
}

// Changes the velocities so that the members do not approach each other. Corrects the impulse of earlier iterations.
void Crowd::ActiveContact::StopApproach() {
    float previousImpulse = Impulse;
    float separationSpeed = Dot(B->velocity - A->velocity, Normal);
    Impulse = std::max(previousImpulse - EffectiveMass * separationSpeed, 0.f);
    ApplyImpulse(Impulse - previousImpulse);
}

// Changes the velocities so that touching members do not approach each other.
void Crowd::SolveGroupVelocities(float deltaTime) {
    // Start with the impulses of the previous step, because most contacts hardly change.
    for (ActiveContact& contact : groupContacts) {
        contact.Impulse *= previousStepRate * deltaTime;
        contact.ApplyImpulse(contact.Impulse);
    }
    for (int i = 0; i < velocityIterations; i++)
        for (ActiveContact& contact : groupContacts) contact.StopApproach();
    for (ActiveContact& contact : groupContacts) contact.Source->Impulse = contact.Impulse;
}

void Crowd::MoveGroup(float deltaTime) {
    for (Member* member : group) {
        float stepLength = (member->velocity * deltaTime).Length();
        if (stepLength > maxStepLength) member->velocity *= maxStepLength / stepLength;
        member->position += member->velocity * deltaTime;
    }
}

// Moves the members apart by a fraction of their overlap. `gap` is negative if they overlap.
void Crowd::ActiveContact::MoveMembersApart(Vec normal, float gap) {
    constexpr float correctionFactor = .2f, maxCorrection = .2f;
    float correction = std::clamp(-correctionFactor * (gap + allowedOverlap), 0.f, maxCorrection);
    float correctionPerMass = correction / InverseMass;
    A->position -= normal * correctionPerMass * A->inverseMass;
    B->position += normal * correctionPerMass * B->inverseMass;
}

// Moves overlapping members apart by a fraction of their overlap. Returns true if all overlaps were already small.
bool Crowd::ReduceGroupOverlaps() {
    constexpr float smallOverlap = 3 * allowedOverlap;
    float smallestGap = 0;
    for (ActiveContact& contact : groupContacts) {
        const Member &a = *contact.A, &b = *contact.B;
        Vec offset = b.position - (a.position + contact.Source->LocalPoint);
        Vec normal = contact.Source->LocalNormal == Vec{} ? Normalize(offset) : contact.Source->LocalNormal;
        float gap = Dot(offset, normal) - a.shape->m_radius - b.shape->m_radius;  // negative if they overlap
        smallestGap = std::min(smallestGap, gap);
        bool canMove = contact.InverseMass > 0;
        if (canMove) contact.MoveMembersApart(normal, gap);
    }
    return smallestGap >= -smallOverlap;
}
