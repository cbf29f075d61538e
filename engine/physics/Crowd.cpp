#include "engine/physics/Crowd.h"

#include <box2d/b2_circle_shape.h>
#include <box2d/b2_collision.h>
#include <box2d/b2_edge_shape.h>
#include <box2d/b2_polygon_shape.h>

#include <numeric>

namespace {
constexpr int pushRounds = 3, partRounds = 4;  // more of them make a dense crowd firmer, and cost more
constexpr float overlap = .005f;               // that is left, so that who touches goes on touching
constexpr float longestStep = 2;

b2Transform Standing(Point at) { return {{at.X, at.Y}, b2Rot(0)}; }
b2AABB Bounds(const b2Shape& shape, Point at) {
    b2AABB box;
    shape.ComputeAABB(&box, Standing(at), 0);
    return box;
}

Vec Unit(Vec v) {
    float length = v.Length();
    return length < b2_epsilon ? v : v * (1 / length);
}
}  // namespace

Crowd::Member& Crowd::Add(Point position, bool isObstacle) {
    members.push_back(std::make_unique<Member>());
    Member& m = *members.back();
    m.at = position;
    m.isObstacle = isObstacle;
    return m;
}

void Crowd::Remove(Member& member) {
    RemoveFromTree(member);
    std::erase_if(members, [&](auto& other) { return other.get() == &member; });
}

void Crowd::SetShape(Member& member, std::unique_ptr<b2Shape> shape, Layers layer) {
    RemoveFromTree(member);
    member.yields = 0;
    member.layer = layer;
    member.shape = std::move(shape);
    if (!member.shape) return;
    member.leaf = tree.CreateProxy(Bounds(*member.shape, member.at), &member);
    isAnyNew = true;
}

void Crowd::RemoveFromTree(Member& member) {
    if (!member.shape) return;
    for (Contact& c : contacts)
        if (c.A == &member || c.B == &member) EndContact(c);
    std::erase_if(contacts, [](const Contact& c) { return c.Ended; });
    tree.DestroyProxy(member.leaf);
    member.shape = nullptr;
}

void Crowd::Teleport(Member& member, Point position) {
    member.at = member.before = position;
    UpdateTree(member);
    isAnyNew = true;
}

// Tells the tree that it has moved.
void Crowd::UpdateTree(Member& member) {
    if (!member.shape) return;
    b2AABB from = Bounds(*member.shape, member.before), to = Bounds(*member.shape, member.at), both;
    both.Combine(from, to);
    tree.MoveProxy(member.leaf, both, to.GetCenter() - from.GetCenter());
}

void Crowd::AddPair(void* first, void* second) {
    auto *a = static_cast<Member*>(first), *b = static_cast<Member*>(second);
    if (std::ranges::find(b->near, a) != b->near.end()) return;
    if ((a->isObstacle && b->isObstacle) || !pushes(a->layer, b->layer)) return;
    if (b->shape->GetType() != b2Shape::e_circle) std::swap(a, b);
    contacts.push_back({a, b});
    a->near.push_back(b);
    b->near.push_back(a);
}

void Crowd::EndContact(Contact& contact) {
    contact.Ended = true;
    std::erase(contact.A->near, contact.B);
    std::erase(contact.B->near, contact.A);
}

// Finds out whether they touch, and where.
void Crowd::Contact::Update() {
    auto& ball = static_cast<const b2CircleShape&>(*B->shape);
    if (A->shape->GetType() == b2Shape::e_circle) {
        float reach = A->shape->m_radius + ball.m_radius;
        Touches = SquaredDistance(A->at, B->at) <= reach * reach;
    } else {
        b2Manifold found;
        b2Transform atA = Standing(A->at), atB = Standing(B->at);
        if (A->shape->GetType() == b2Shape::e_polygon)
            b2CollidePolygonAndCircle(&found, static_cast<const b2PolygonShape*>(A->shape.get()), atA, &ball, atB);
        else b2CollideEdgeAndCircle(&found, static_cast<const b2EdgeShape*>(A->shape.get()), atA, &ball, atB);
        Touches = found.pointCount > 0;
        if (Touches) {
            Spot = {found.localPoint.x, found.localPoint.y};
            Side = {found.localNormal.x, found.localNormal.y};
            unsigned before = std::exchange(Feature, found.points[0].id.key);
            if (before != Feature) Push = 0;
        }
    }
    if (!Touches) Push = 0;
}

Vec Crowd::Contact::GetNormal() const {
    if (Side != Vec{}) return Side;
    Vec off = B->at - (A->at + Spot);
    return off.SquaredLength() > b2_epsilon * b2_epsilon ? Unit(off) : Vec{1, 0};
}

void Crowd::Step(float seconds) {
    if (std::exchange(isAnyNew, false)) tree.UpdatePairs(this);
    UpdateContacts();
    MoveMembers(seconds);
    tree.UpdatePairs(this);
    pace = 1 / seconds;
}

// Here and below the latest contact comes first: they are worked out one after the other, so their order is visible
// play.
void Crowd::UpdateContacts() {
    for (size_t i = contacts.size(); i-- > 0;) {
        Contact& c = contacts[i];
        if (tree.TestOverlap(c.A->leaf, c.B->leaf)) c.Update();
        else EndContact(c);
    }
    std::erase_if(contacts, [](const Contact& c) { return c.Ended; });
}

void Crowd::MoveMembers(float seconds) {
    for (auto& m : members) {
        m->found = false;
        m->touching.clear();
        m->turns = 0;
    }
    for (size_t i = contacts.size(); i-- > 0;) {
        Contact& c = contacts[i];
        c.Taken = false;
        if (!c.Touches) continue;
        c.A->touching.push_back(&c);
        c.B->touching.push_back(&c);
    }
    for (size_t i = members.size(); i-- > 0;) {
        if (members[i]->found) continue;
        CollectGroup(*members[i]);
        SortContactsByTurn();
        MoveGroup(seconds);
        for (int round = 0; round < partRounds; round++)
            if (SeparateOverlaps()) break;
    }
    for (size_t i = members.size(); i-- > 0;) UpdateTree(*members[i]);
}

// Finds everybody who hangs together with that one.
void Crowd::CollectGroup(Member& start) {
    group.clear();
    touches.clear();
    start.found = true;
    for (std::vector<Member*> open{&start}; !open.empty();) {
        Member& m = *open.back();
        open.pop_back();
        group.push_back(&m);
        m.before = m.at;
        for (Contact* c : m.touching) {
            if (std::exchange(c->Taken, true)) continue;
            float yields = c->A->yields + c->B->yields;
            int turn = c->A->turns = c->B->turns = std::max(c->A->turns, c->B->turns) + 1;
            touches.push_back({c, c->A, c->B, c->GetNormal(), yields, yields > 0 ? 1 / yields : 0, c->Push, turn});
            Member& other = c->A == &m ? *c->B : *c->A;
            if (!std::exchange(other.found, true)) open.push_back(&other);
        }
    }
}

// A processor works on several touches at once as long as they have nobody in common. Everybody keeps the order of his
// own, so they move as they would unsorted.
void Crowd::SortContactsByTurn() {
    std::vector<size_t> places;  // where each turn goes on
    for (ActiveContact& t : touches) {
        if (places.size() <= size_t(t.Turn)) places.resize(size_t(t.Turn) + 1);
        places[size_t(t.Turn)]++;
    }
    std::exclusive_scan(places.begin(), places.end(), places.begin(), size_t(0));
    sorted.resize(touches.size());
    for (ActiveContact& t : touches) sorted[places[size_t(t.Turn)]++] = t;
    std::swap(touches, sorted);
}

// Takes from their speeds what would bring them nearer to each other, and moves them.
void Crowd::MoveGroup(float seconds) {
    auto push = [](ActiveContact& t, float by) {
        t.A->speed -= t.Way * by * t.A->yields;
        t.B->speed += t.Way * by * t.B->yields;
    };
    for (ActiveContact& t : touches) push(t, t.Push *= pace * seconds);  // most go on as they were
    for (int round = 0; round < pushRounds; round++)
        for (ActiveContact& t : touches) {
            float before = t.Push;
            t.Push = std::max(before - t.Weight * Dot(t.B->speed - t.A->speed, t.Way), 0.f);
            push(t, t.Push - before);
        }
    for (ActiveContact& t : touches) t.Of->Push = t.Push;
    for (Member* m : group) {
        float length = (m->speed * seconds).Length();
        if (length > longestStep) m->speed *= longestStep / length;
        m->at += m->speed * seconds;
    }
}

// Moves those apart who still overlap, a part of the way. True: hardly any do.
bool Crowd::SeparateOverlaps() {
    constexpr float part = .2f, most = .2f, hardly = 3 * overlap;
    float deepest = 0;
    for (ActiveContact& t : touches) {
        Vec off = t.B->at - (t.A->at + t.Of->Spot), way = t.Of->Side == Vec{} ? Unit(off) : t.Of->Side;
        float apart = Dot(off, way) - t.A->shape->m_radius - t.B->shape->m_radius;
        deepest = std::min(deepest, apart);
        float by = t.Yields > 0 ? std::clamp(-part * (apart + overlap), 0.f, most) / t.Yields : 0;
        t.A->at -= way * by * t.A->yields;
        t.B->at += way * by * t.B->yields;
    }
    return deepest >= -hardly;
}
