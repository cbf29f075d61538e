#include "engine/physics/Crowd.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_collision.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

#include <numeric>

namespace {
// More iterations separate a dense crowd better, but take longer.
constexpr int velocityIterations = 3, positionIterations = 4;
constexpr float targetOverlap = .005f;  // keeps touching members in contact
constexpr float maxStepLength = 2;      // world units that a member can move in one step

// Returns a view of the items in the order in which Box2D processes them, newest first. The result of the solver
// depends on this order.
template <class List>
auto InBox2DOrder(List& items) {
    return items | std::views::reverse;
}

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

Crowd::CrowdMember& Crowd::AddMember(Point position, bool isObstacle) {
    members.push_back(std::make_unique<CrowdMember>());
    CrowdMember& member = *members.back();
    member.position = position;
    member.isObstacle = isObstacle;
    return member;
}

void Crowd::RemoveMember(CrowdMember& member) {
    RemoveFromBroadPhase(member);
    std::erase_if(members, [&](auto& other) { return other.get() == &member; });
}

void Crowd::SetShape(CrowdMember& member, std::unique_ptr<b2Shape> shape, Layers layer) {
    RemoveFromBroadPhase(member);
    member.inverseMass = 0;
    member.layer = layer;
    member.shape = std::move(shape);
    if (!member.shape) return;
    member.proxyId = broadPhase.CreateProxy(GetBounds(*member.shape, member.position), &member);
    hasNewProxies = true;
}

void Crowd::RemoveFromBroadPhase(CrowdMember& member) {
    if (!member.shape) return;
    for (Contact& contact : contacts)
        if (contact.Involves(member)) EndContact(contact);
    std::erase_if(contacts, [](const Contact& contact) { return contact.HasEnded; });
    broadPhase.DestroyProxy(member.proxyId);
    member.shape = nullptr;
}

void Crowd::Teleport(CrowdMember& member, Point position) {
    member.position = position;
    member.previousPosition = position;
    UpdateBroadPhase(member);
    hasNewProxies = true;
}

// Updates the bounding box of a member that has moved.
void Crowd::UpdateBroadPhase(CrowdMember& member) {
    if (!member.shape) return;
    b2AABB previousBounds = GetBounds(*member.shape, member.previousPosition);
    b2AABB currentBounds = GetBounds(*member.shape, member.position);
    b2AABB sweptBounds;
    sweptBounds.Combine(previousBounds, currentBounds);
    broadPhase.MoveProxy(member.proxyId, sweptBounds, currentBounds.GetCenter() - previousBounds.GetCenter());
}

void Crowd::AddPair(void* memberA, void* memberB) {
    auto& a = *static_cast<CrowdMember*>(memberA);
    auto& b = *static_cast<CrowdMember*>(memberB);
    const bool hasContact = std::ranges::find(b.contactPartners, &a) != b.contactPartners.end();
    const bool areObstacles = a.isObstacle && b.isObstacle;
    if (hasContact || areObstacles || !canCollide(a.layer, b.layer)) return;
    // At least one of the two members is a body, and all bodies are circles.
    if (b.IsCircle()) AddContact(a, b);
    else AddContact(b, a);
}

void Crowd::AddContact(CrowdMember& memberOfAnyShape, CrowdMember& circle) {
    contacts.push_back({.A = &memberOfAnyShape, .B = &circle});
    memberOfAnyShape.contactPartners.push_back(&circle);
    circle.contactPartners.push_back(&memberOfAnyShape);
}

void Crowd::EndContact(Contact& contact) {
    contact.HasEnded = true;
    std::erase(contact.A->contactPartners, contact.B);
    std::erase(contact.B->contactPartners, contact.A);
}

// Updates `IsTouching`. If A is not a circle, also computes the contact point.
void Crowd::Contact::Update() {
    if (A->IsCircle()) {
        const float radiusSum = A->shape->m_radius + B->shape->m_radius;
        IsTouching = SquaredDistance(A->position, B->position) <= radiusSum * radiusSum;
    } else {
        UpdateObstacleContact();
    }
    if (!IsTouching) PreviousImpulse = 0;
}

// Checks whether the circle touches a line or a polygon, and computes the contact point.
void Crowd::Contact::UpdateObstacleContact() {
    const CrowdMember& obstacle = *A;
    const CrowdMember& circle = *B;
    const auto& circleShape = static_cast<const b2CircleShape&>(*circle.shape);
    const b2Manifold manifold = ComputeManifold(*obstacle.shape, obstacle.position, circleShape, circle.position);
    IsTouching = manifold.pointCount > 0;
    if (!IsTouching) return;
    LocalPoint = {manifold.localPoint.x, manifold.localPoint.y};
    SideNormal = {manifold.localNormal.x, manifold.localNormal.y};
    const unsigned currentPart = manifold.points[0].id.key;
    const bool touchesSamePart = currentPart == TouchedPart;
    if (!touchesSamePart) PreviousImpulse = 0;
    TouchedPart = currentPart;
}

Vec Crowd::Contact::GetNormal() const {
    if (IsOnObstacleSide()) return SideNormal;
    const Vec offset = B->position - (A->position + LocalPoint);
    const bool isSamePosition = offset.SquaredLength() <= b2_epsilon * b2_epsilon;
    return isSamePosition ? Vec{1, 0} : Normalize(offset);
}

void Crowd::Step(float deltaTime) {
    if (hasNewProxies) broadPhase.UpdatePairs(this);
    hasNewProxies = false;
    UpdateContacts();
    MoveMembers(deltaTime);
    broadPhase.UpdatePairs(this);
    previousStepRate = 1 / deltaTime;
}

void Crowd::UpdateContacts() {
    for (Contact& contact : InBox2DOrder(contacts)) {
        const bool areBoundsOverlapping = broadPhase.TestOverlap(contact.A->proxyId, contact.B->proxyId);
        if (areBoundsOverlapping) contact.Update();
        else EndContact(contact);
    }
    std::erase_if(contacts, [](const Contact& contact) { return contact.HasEnded; });
}

void Crowd::MoveMembers(float deltaTime) {
    ResetGrouping();
    CollectTouchingContacts();
    for (auto& member : InBox2DOrder(members))
        if (!member->isGrouped) MoveConnectedMembers(*member, deltaTime);
    for (auto& member : InBox2DOrder(members)) UpdateBroadPhase(*member);
}

// Moves the member and all members that touch it, directly or through others.
void Crowd::MoveConnectedMembers(CrowdMember& firstMember, float deltaTime) {
    group.CollectConnectedMembers(firstMember);
    group.SortContactsIntoBatches();
    group.SolveVelocities(previousStepRate * deltaTime);
    group.MoveMembers(deltaTime);
    group.PushOverlappingMembersApart();
}

void Crowd::ResetGrouping() {
    for (auto& member : members) {
        member->isGrouped = false;
        member->touchingContacts.clear();
        member->lastBatch = 0;
    }
    for (Contact& contact : contacts) contact.IsGrouped = false;
}

// Stores in each member which of its contacts are touching.
void Crowd::CollectTouchingContacts() {
    for (Contact& contact : InBox2DOrder(contacts)) {
        if (!contact.IsTouching) continue;
        contact.A->touchingContacts.push_back(&contact);
        contact.B->touchingContacts.push_back(&contact);
    }
}

// Replaces the content of the group with `firstMember`, all members that touch it directly or through others, and their
// contacts.
void Crowd::ContactGroup::CollectConnectedMembers(CrowdMember& firstMember) {
    members.clear();
    contacts.clear();
    firstMember.isGrouped = true;
    std::vector<CrowdMember*> pending{&firstMember};
    while (!pending.empty()) {
        CrowdMember& member = *pending.back();
        pending.pop_back();
        members.push_back(&member);
        for (Contact* contact : member.touchingContacts) {
            if (contact->IsGrouped) continue;
            AddContact(*contact);
            CrowdMember& partner = contact->GetOtherMember(member);
            if (!partner.isGrouped) pending.push_back(&partner);
            partner.isGrouped = true;
        }
    }
}

void Crowd::ContactGroup::AddContact(Contact& contact) {
    contact.IsGrouped = true;
    const float inverseMass = contact.A->inverseMass + contact.B->inverseMass;
    contacts.push_back({.Source = &contact,
                        .A = contact.A,
                        .B = contact.B,
                        .Normal = contact.GetNormal(),
                        .InverseMass = inverseMass,
                        .EffectiveMass = inverseMass > 0 ? 1 / inverseMass : 0,
                        .Impulse = contact.PreviousImpulse,
                        .Batch = ReserveContactBatchIndex(*contact.A, *contact.B)});
}

// Returns the first batch after all batches that contain a contact of `a` or `b`.
int Crowd::ContactGroup::ReserveContactBatchIndex(CrowdMember& a, CrowdMember& b) {
    const int firstFreeBatch = std::max(a.lastBatch, b.lastBatch) + 1;
    a.lastBatch = firstFreeBatch;
    b.lastBatch = firstFreeBatch;
    return firstFreeBatch;
}

// Sorts the contacts by batch, so that neighboring contacts do not affect each other and the processor can compute them
// in parallel. The contacts of each member keep their order, so the result is the same as without sorting.
// This counting sort is faster than std::stable_sort().
void Crowd::ContactGroup::SortContactsIntoBatches() {
    CountContactsPerBatch();
    // The contacts of each batch start after those of all previous batches.
    nextIndexes.resize(batchSizes.size());
    std::exclusive_scan(batchSizes.begin(), batchSizes.end(), nextIndexes.begin(), size_t(0));
    sortedContacts.resize(contacts.size());
    for (const ActiveContact& contact : contacts) {
        size_t& nextIndex = nextIndexes[size_t(contact.Batch)];
        sortedContacts[nextIndex] = contact;
        nextIndex++;
    }
    std::swap(contacts, sortedContacts);
}

void Crowd::ContactGroup::CountContactsPerBatch() {
    batchSizes.clear();
    for (const ActiveContact& contact : contacts) {
        const auto batch = size_t(contact.Batch);
        if (batch >= batchSizes.size()) batchSizes.resize(batch + 1);
        batchSizes[batch]++;
    }
}

// Pushes the members apart, or together if the impulse is negative.
void Crowd::ActiveContact::ApplyImpulse(float impulse) {
    A->velocity -= Normal * impulse * A->inverseMass;
    B->velocity += Normal * impulse * B->inverseMass;
}

// Changes the velocities so that the members do not approach each other. Corrects the impulse of earlier iterations.
void Crowd::ActiveContact::CancelClosingVelocity() {
    float previousImpulse = Impulse;
    float separationSpeed = Dot(B->velocity - A->velocity, Normal);
    Impulse = std::max(previousImpulse - EffectiveMass * separationSpeed, 0.f);
    ApplyImpulse(Impulse - previousImpulse);
}

// Changes the velocities so that touching members do not approach each other. `currentToPreviousStepRatio` is the
// duration of the current step divided by the duration of the previous step.
void Crowd::ContactGroup::SolveVelocities(float currentToPreviousStepRatio) {
    // Start with the impulses of the previous step, because most contacts hardly change.
    for (ActiveContact& contact : contacts) {
        contact.Impulse *= currentToPreviousStepRatio;
        contact.ApplyImpulse(contact.Impulse);
    }
    for (int i = 0; i < velocityIterations; i++)
        for (ActiveContact& contact : contacts) contact.CancelClosingVelocity();
    for (ActiveContact& contact : contacts) contact.Source->PreviousImpulse = contact.Impulse;
}

void Crowd::ContactGroup::MoveMembers(float deltaTime) {
    for (CrowdMember* member : members) {
        const float stepLength = (member->velocity * deltaTime).Length();
        if (stepLength > maxStepLength) member->velocity *= maxStepLength / stepLength;
        member->previousPosition = member->position;
        member->position += member->velocity * deltaTime;
    }
}

// Moves overlapping members apart until all overlaps are small or the maximum number of iterations is reached.
void Crowd::ContactGroup::PushOverlappingMembersApart() {
    constexpr float smallOverlap = 3 * targetOverlap;
    for (int i = 0; i < positionIterations; i++) {
        float largestOverlap = 0;
        for (ActiveContact& contact : contacts)
            largestOverlap = std::max(largestOverlap, contact.MeasureAndReduceOverlap());
        if (largestOverlap <= smallOverlap) return;
    }
}

// Moves the members apart by a fraction of their overlap. Returns the overlap before the move, or a negative value if
// there was a gap between the members.
float Crowd::ActiveContact::MeasureAndReduceOverlap() {
    const Vec offset = B->position - (A->position + Source->LocalPoint);
    const Vec direction = Source->IsOnObstacleSide() ? Source->SideNormal : Normalize(offset);
    const float gap = Dot(offset, direction) - A->shape->m_radius - B->shape->m_radius;
    const float overlap = -gap;
    const bool canMove = InverseMass > 0;
    if (canMove) MoveMembersApart(direction, overlap);
    return overlap;
}

void Crowd::ActiveContact::MoveMembersApart(Vec direction, float overlap) {
    constexpr float correctionFactor = .2f, maxCorrection = .2f;
    const float correction = std::clamp(correctionFactor * (overlap - targetOverlap), 0.f, maxCorrection);
    const float correctionPerMass = correction / InverseMass;
    A->position -= direction * correctionPerMass * A->inverseMass;
    B->position += direction * correctionPerMass * B->inverseMass;
}
