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

Vec Normalize(Vec v) {
    float length = v.Length();
    return length < b2_epsilon ? v : v * (1 / length);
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
    member.position = member.previousPosition = position;
    UpdateBroadPhase(member);
    hasNewProxies = true;
}

// Updates the bounding box of a member that has moved.
void Crowd::UpdateBroadPhase(Member& member) {
    if (!member.shape) return;
    b2AABB from = GetBounds(*member.shape, member.previousPosition);
    b2AABB to = GetBounds(*member.shape, member.position);
    b2AABB both;
    both.Combine(from, to);
    broadPhase.MoveProxy(member.proxyId, both, to.GetCenter() - from.GetCenter());
}

void Crowd::AddPair(void* first, void* second) {
    auto *a = static_cast<Member*>(first), *b = static_cast<Member*>(second);
    if (std::ranges::find(b->neighbors, a) != b->neighbors.end()) return;
    if ((a->isObstacle && b->isObstacle) || !canCollide(a->layer, b->layer)) return;
    if (b->shape->GetType() != b2Shape::e_circle) std::swap(a, b);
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
    auto& circle = static_cast<const b2CircleShape&>(*B->shape);
    if (A->shape->GetType() == b2Shape::e_circle) {
        float radiusSum = A->shape->m_radius + circle.m_radius;
        IsTouching = SquaredDistance(A->position, B->position) <= radiusSum * radiusSum;
    } else {
        b2Manifold manifold;
        b2Transform transformA = MakeTransform(A->position), transformB = MakeTransform(B->position);
        if (A->shape->GetType() == b2Shape::e_polygon) {
            auto* polygon = static_cast<const b2PolygonShape*>(A->shape.get());
            b2CollidePolygonAndCircle(&manifold, polygon, transformA, &circle, transformB);
        } else {
            auto* edge = static_cast<const b2EdgeShape*>(A->shape.get());
            b2CollideEdgeAndCircle(&manifold, edge, transformA, &circle, transformB);
        }
        IsTouching = manifold.pointCount > 0;
        if (IsTouching) {
            LocalPoint = {manifold.localPoint.x, manifold.localPoint.y};
            LocalNormal = {manifold.localNormal.x, manifold.localNormal.y};
            unsigned currentFeature = manifold.points[0].id.key;
            if (currentFeature != Feature) Impulse = 0;
            Feature = currentFeature;
        }
    }
    if (!IsTouching) Impulse = 0;
}

Vec Crowd::Contact::GetNormal() const {
    if (LocalNormal != Vec{}) return LocalNormal;
    Vec offset = B->position - (A->position + LocalPoint);
    return offset.SquaredLength() > b2_epsilon * b2_epsilon ? Normalize(offset) : Vec{1, 0};
}

void Crowd::Step(float deltaTime) {
    if (std::exchange(hasNewProxies, false)) broadPhase.UpdatePairs(this);
    UpdateContacts();
    MoveMembers(deltaTime);
    broadPhase.UpdatePairs(this);
    previousStepRate = 1 / deltaTime;
}

// Updates all contacts, newest first. The result of the solver depends on this order.
void Crowd::UpdateContacts() {
    for (size_t i = contacts.size(); i-- > 0;) {
        Contact& contact = contacts[i];
        if (broadPhase.TestOverlap(contact.A->proxyId, contact.B->proxyId)) contact.Update();
        else EndContact(contact);
    }
    std::erase_if(contacts, [](const Contact& contact) { return contact.HasEnded; });
}

void Crowd::MoveMembers(float deltaTime) {
    for (auto& member : members) {
        member->isGrouped = false;
        member->touchingContacts.clear();
        member->lastBatch = 0;
    }
    for (size_t i = contacts.size(); i-- > 0;) {
        Contact& contact = contacts[i];
        contact.IsGrouped = false;
        if (!contact.IsTouching) continue;
        contact.A->touchingContacts.push_back(&contact);
        contact.B->touchingContacts.push_back(&contact);
    }
    for (size_t i = members.size(); i-- > 0;) {
        if (members[i]->isGrouped) continue;
        CollectTouchingMembers(*members[i]);
        SortContactsByBatch();
        SolveGroupVelocities(deltaTime);
        for (int iteration = 0; iteration < positionIterations; iteration++)
            if (ReduceGroupOverlaps()) break;
    }
    for (size_t i = members.size(); i-- > 0;) UpdateBroadPhase(*members[i]);
}

// Collects all members that touch `start`, directly or through others, and their contacts.
void Crowd::CollectTouchingMembers(Member& firstMember) {
    group.clear();
    groupContacts.clear();
    firstMember.isGrouped = true;
    std::vector<Member*> pending{&firstMember};
    while (!pending.empty()) {
        Member& member = *pending.back();
        pending.pop_back();
        group.push_back(&member);
        member.previousPosition = member.position;
        for (Contact* contact : member.touchingContacts) {
            if (contact->IsGrouped) continue;
            contact->IsGrouped = true;
            Member &a = *contact->A, &b = *contact->B;
            float inverseMass = a.inverseMass + b.inverseMass;
            float effectiveMass = inverseMass > 0 ? 1 / inverseMass : 0;
            int batch = std::max(a.lastBatch, b.lastBatch) + 1;
            a.lastBatch = b.lastBatch = batch;
            groupContacts.push_back(
                {contact, &a, &b, contact->GetNormal(), inverseMass, effectiveMass, contact->Impulse, batch});
            Member& other = &a == &member ? b : a;
            if (other.isGrouped) continue;
            other.isGrouped = true;
            pending.push_back(&other);
        }
    }
}

// Sorts the contacts by batch, so that the processor can overlap the work on neighboring contacts. The contacts of each
// member keep their order, so the result is the same as without sorting.
void Crowd::SortContactsByBatch() {
    std::vector<size_t>
        nextIndex;  // first the number of contacts in each batch, then the index for the next contact of each batch
    for (ActiveContact& contact : groupContacts) {
        auto batch = size_t(contact.Batch);
        if (nextIndex.size() <= batch) nextIndex.resize(batch + 1);
        nextIndex[batch]++;
    }
    std::exclusive_scan(nextIndex.begin(), nextIndex.end(), nextIndex.begin(), size_t(0));
    sortedContacts.resize(groupContacts.size());
    for (ActiveContact& contact : groupContacts) sortedContacts[nextIndex[size_t(contact.Batch)]++] = contact;
    std::swap(groupContacts, sortedContacts);
}

// Changes the velocities so that touching members do not approach each other, then moves the members.
void Crowd::SolveGroupVelocities(float deltaTime) {
    auto applyImpulse = [](ActiveContact& contact, float impulse) {
        contact.A->velocity -= contact.Normal * impulse * contact.A->inverseMass;
        contact.B->velocity += contact.Normal * impulse * contact.B->inverseMass;
    };
    // Start with the impulses of the previous step, because most contacts hardly change.
    for (ActiveContact& contact : groupContacts) {
        contact.Impulse *= previousStepRate * deltaTime;
        applyImpulse(contact, contact.Impulse);
    }
    for (int iteration = 0; iteration < velocityIterations; iteration++)
        for (ActiveContact& contact : groupContacts) {
            float previousImpulse = contact.Impulse;
            float separationSpeed = Dot(contact.B->velocity - contact.A->velocity, contact.Normal);
            contact.Impulse = std::max(previousImpulse - contact.EffectiveMass * separationSpeed, 0.f);
            applyImpulse(contact, contact.Impulse - previousImpulse);
        }
    for (ActiveContact& contact : groupContacts) contact.Source->Impulse = contact.Impulse;
    for (Member* member : group) {
        float length = (member->velocity * deltaTime).Length();
        if (length > maxStepLength) member->velocity *= maxStepLength / length;
        member->position += member->velocity * deltaTime;
    }
}

// Moves overlapping members apart by a fraction of their overlap. Returns true if all overlaps were already small.
bool Crowd::ReduceGroupOverlaps() {
    constexpr float correctionFactor = .2f, maxCorrection = .2f, smallOverlap = 3 * allowedOverlap;
    float minDistance = 0;
    for (ActiveContact& contact : groupContacts) {
        Member &a = *contact.A, &b = *contact.B;
        Vec offset = b.position - (a.position + contact.Source->LocalPoint);
        Vec normal = contact.Source->LocalNormal == Vec{} ? Normalize(offset) : contact.Source->LocalNormal;
        float distance = Dot(offset, normal) - a.shape->m_radius - b.shape->m_radius;  // negative = overlap
        minDistance = std::min(minDistance, distance);
        if (contact.InverseMass <= 0) continue;
        float correction = std::clamp(-correctionFactor * (distance + allowedOverlap), 0.f, maxCorrection);
        float correctionPerMass = correction / contact.InverseMass;
        a.position -= normal * correctionPerMass * a.inverseMass;
        b.position += normal * correctionPerMass * b.inverseMass;
    }
    return minDistance >= -smallOverlap;
}
